/*
 * Builds a mesh from an XML tree of shapes. ModelBuilder walks the tree in document order and
 * hands a Place down by value, so a matrix or look set on a group reaches what is inside it but
 * not its neighbours. Each shape is made as a Solid in its own space, shaken, then moved into
 * model space and appended to the part of its material. Joints, the random source and the counters
 * are shared by the whole walk, included models too, so the order of elements matters. Bounds are
 * measured once at the end.
 */
#include "engine/models/model.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <optional>

#include <glm/geometric.hpp>
#include <glm/gtc/matrix_inverse.hpp>
#include <glm/gtc/matrix_transform.hpp>

#include "engine/models/palette.h"
#include "engine/models/shapes.h"
#include "engine/models/text_element.h"

namespace engine {
namespace {

constexpr std::size_t kMostVertices = 200000;
constexpr std::size_t kMostJoints = 255;  // a corner names its joints with a byte each
constexpr int kDeepestInclude = 8;
constexpr float kShadedHeight = 0.7f;  // up to here the ground darkens what stands on it

enum class Shading { Smooth, Flat };

/// What a group hands on to everything in it.
struct Look {
    Color color;
    // When set, a shape's colour runs from this at its lowest point to the main colour at its
    // highest.
    std::optional<Color> bottom;
    float vary = 0, rough = 0, loose = 0;
    Shading shading = Shading::Smooth;
    std::string material = "Materials/Matte";
    std::vector<std::string> joints;
};

// The mirrored flag decides only how joint names are read. Whether triangles must be turned round
// is taken from the matrix itself in add_vertices, because a negative scale can flip a shape too.
struct Place {
    Mat4 matrix{1};
    bool mirrored = false;
    Look look;
};

// Both points are in model space, like the vertices that hang compares them with.
struct Joint {
    std::string name;
    Vec3 position{0}, end{0};
};

// Each limit belongs to the wider class: a width of 0.3 gives 10 sides, 0.9 gives 20.
int sides_for(float width) {
    return width < 0.05f ? 6 : width < 0.15f ? 8 : width < 0.4f ? 10 : width < 0.9f ? 14 : 20;
}

float distance_to_line(Vec3 point, Vec3 from, Vec3 to) {
    const Vec3 way = to - from;
    // This is the squared length, which makes t the fraction of the way along the line. From (0,
    // 0, 0) to (2, 0, 0) the point (3, 1, 0) gives 6 / 4, clamped to 1, so the distance is taken
    // to the end point. A line without length counts as a point.
    const float length = glm::dot(way, way);
    const float t = length > 0 ? std::clamp(glm::dot(point - from, way) / length, 0.0f, 1.0f) : 0;
    return glm::distance(point, from + way * t);
}

Color lit(const Color& color, float light) {
    return {color.r * light, color.g * light, color.b * light, color.a};
}

class ModelBuilder {
public:
    explicit ModelBuilder(const XmlNode& root) {
        add_text(root, {});
        model.Measure();
    }

    // Moves the model out, so it can be called only once for a builder.
    std::shared_ptr<Model> Result() { return std::make_shared<Model>(std::move(model)); }

private:
    void add_text(const XmlNode& root, const Place& place) {
        if (root.name != "Model") throw XmlError{root.line, "expected <Model>"};
        TextElement element(root);
        const float ground = element.Value("ground", 0.0f);
        // Only the outermost model sets the ground shade; an included one may state its own, but
        // it has no effect.
        if (include_depth == 0) ground_shade = ground;
        const Place inner = placed(element, place);
        element.CheckAllRead();
        add_children(root, inner);
    }

    void include(const std::string& address, int line, const Place& place) {
        // Also ends a model that includes itself. Eight nested includes pass and the ninth throws.
        if (include_depth == kDeepestInclude) throw XmlError{line, "models include one another too deeply"};
        ++include_depth;
        // Errors from inside are reported at the line of the <Include>, with the address in front.
        // Through several levels the addresses line up, outermost first.
        const auto fail = [&](const std::string& what) { throw XmlError{line, address + ": " + what}; };
        try {
            add_text(*Assets::LoadNow<XmlNode>(address), place);
        } catch (const XmlError& error) {
            fail(error.Message());
        } catch (const std::runtime_error& error) {
            fail(error.what());
        }
        // An error skips this, but it also leaves the constructor, so a wrong depth is not used
        // afterwards.
        --include_depth;
    }

    void add_children(const XmlNode& parent, const Place& place) {
        for (const XmlNode& child : parent.children)
            if (child.IsElement()) add(child, place);
    }

    void add(const XmlNode& node, const Place& place) {
        TextElement element(node);
        if (node.name == "Joint") {
            add_joint(node, place);
        } else if (node.name == "Mirror") {
            element.CheckAllRead();
            add_children(node, place);
            Place other = place;
            // The flip is multiplied on the right, so it mirrors across the x = 0 plane of the
            // surrounding element, not of the whole model. The second pass goes on with the same
            // random source, so shaken shapes differ between the two sides.
            other.matrix = glm::scale(place.matrix, {-1, 1, 1});
            other.mirrored = !place.mirrored;
            // Names inherited from outside were already resolved for the outer side and must be
            // swapped here. Names given inside the mirror go through placed, which looks at the
            // mirrored flag.
            for (std::string& name : other.look.joints) name = joint_name(name, true);
            add_children(node, other);
        } else if (node.name == "Group") {
            const Place inner = placed(element, place);
            element.CheckAllRead();
            add_children(node, inner);
        } else if (node.name == "Repeat") {
            Place inner = placed(element, place);
            const int count = element.Count("count", 1, 1, 1000);
            // Each copy starts from the one before, so steps and turns add up. A step of (0.5, 0,
            // 0) without a turn puts four copies at 0, 0.5, 1 and 1.5; with a turn the row bends.
            const Mat4 next = PoseMatrix(element.Value("step", Vec3(0)),
                                         FromEuler(element.Value("turn", Vec3(0))), Vec3(1));
            element.CheckAllRead();
            for (int i = 0; i < count; ++i, inner.matrix = inner.matrix * next) add_children(node, inner);
        } else if (node.name == "Include") {
            const Place inner = placed(element, place);
            const std::string* address = element.Text("model");
            element.CheckAllRead();
            if (!address) element.Fail("<Include> needs a model");
            include(*address, node.line, inner);
        } else {
            add_shape(node, place);
        }
    }

    Place placed(TextElement& element, const Place& outer) {
        Place place = outer;
        place.matrix = outer.matrix * PoseMatrix(element.Value("position", Vec3(0)),
                                                 FromEuler(element.Value("rotation", Vec3(0))),
                                                 element.Size("scale", Vec3(1)));
        Look& look = place.look;
        // A new colour drops an inherited bottom colour. This has to come before "bottom" is read,
        // so that an element can give both.
        if (element.Text("color")) look.bottom.reset();
        look.color = palette->Read(element, "color", look.color);
        if (element.Text("bottom")) look.bottom = palette->Read(element, "bottom", {});
        look.vary = element.Value("vary", look.vary);
        look.rough = element.Value("rough", look.rough);
        look.loose = element.Value("loose", look.loose);
        look.shading = element.Value("shading", look.shading);
        if (const std::string* material = element.Text("material")) look.material = *material;
        // A list given here replaces the inherited one. The names are looked up at once, so a
        // joint must stand earlier in the text than the element that names it.
        if (const std::string* names = element.Text("joints")) {
            look.joints.clear();
            for (const std::string_view word : SplitWords(*names)) {
                const std::string& name =
                    look.joints.emplace_back(joint_name(std::string(word), place.mirrored));
                if (!find_joint(name)) element.Fail("no joint is called \"" + name + "\"");
            }
        }
        return place;
    }

    /// In a mirror the right arm becomes the left one.
    static std::string joint_name(std::string name, bool mirrored) {
        // With mirrored set, "hand_r" becomes "hand_l" and the other way round; a name without
        // such an ending stays as it is and is shared by both sides.
        if (mirrored && name.ends_with("_r")) {
            name.back() = 'l';
        } else if (mirrored && name.ends_with("_l")) {
            name.back() = 'r';
        }
        return name;
    }

    // The pointer leads into the vector of joints, so it must not be kept beyond the next joint
    // that is added.
    const Joint* find_joint(std::string_view name) const {
        const auto found = std::ranges::find(joints, name, &Joint::name);
        return found == joints.end() ? nullptr : &*found;
    }

    void add_joint(const XmlNode& node, const Place& place) {
        TextElement element(node);
        const std::string* name = element.Text("name");
        if (!name) element.Fail("<Joint> needs a name");
        Joint joint{joint_name(*name, place.mirrored)};
        const Vec3 position = element.Value("position", Vec3(0));
        joint.position = Vec3(place.matrix * Vec4(position, 1));
        // A bone leads to the next joint unless the text says where it ends.
        const auto next = std::ranges::find(node.children, "Joint", &XmlNode::name);
        // With neither a child joint nor an "end" the bone has no length, and vertices are
        // measured to its position alone.
        Vec3 end = position;
        if (next != node.children.end()) end = TextElement(*next).Value("position", Vec3(0));
        joint.end = Vec3(place.matrix * Vec4(element.Value("end", end), 1));
        element.CheckAllRead();
        // What is included may bring the same joints.
        const Joint* known = find_joint(joint.name);
        // A joint that is known at the same position is accepted, but the first one stays, along
        // with its end.
        if (known && glm::distance(known->position, joint.position) > 1e-4f)
            element.Fail("the joint \"" + joint.name + "\" is already elsewhere");
        if (joints.size() == kMostJoints) element.Fail("there are too many joints");
        if (!known) joints.push_back(std::move(joint));
        for (const XmlNode& child : node.children) {
            if (!child.IsElement()) continue;
            if (child.name != "Joint") throw XmlError{child.line, "only joints stand in a joint"};
            // Children get the same place as their parent, so their positions are not relative to
            // the parent joint.
            add_joint(child, place);
        }
    }

    void add_shape(const XmlNode& node, const Place& outer) {
        using Make = Solid (ModelBuilder::*)(const XmlNode&, TextElement&, Mat4&);
        // The makers get the matrix by reference because length may move and turn it. It belongs
        // to this shape's own copy of the place, so the next shape is not affected.
        static const std::map<std::string_view, Make> kShapes = {
            {"Box", &ModelBuilder::box},           {"Sphere", &ModelBuilder::sphere},
            {"Cylinder", &ModelBuilder::cylinder}, {"Cone", &ModelBuilder::cone},
            {"Capsule", &ModelBuilder::capsule},   {"Lathe", &ModelBuilder::lathe},
            {"Prism", &ModelBuilder::prism},       {"Tube", &ModelBuilder::tube},
            {"Courses", &ModelBuilder::courses}};
        const auto make = kShapes.find(node.name);
        if (make == kShapes.end()) throw XmlError{node.line, "<" + node.name + "> is no shape"};
        TextElement element(node);
        Place place = placed(element, outer);
        Solid shape = (this->*make->second)(node, element, place.matrix);
        // Attributes are read both by placed and by the maker, so the check has to wait for both.
        element.CheckAllRead();
        // The order counts: the corners are moved while they still share smooth normals, MakeFlat
        // then works on the moved shape, and add_vertices uses the matrix that shake may have
        // changed.
        shake(shape, place);
        if (place.look.shading == Shading::Flat) MakeFlat(shape);
        add_vertices(shape, place);
        if (vertex_count > kMostVertices) throw XmlError{node.line, "the model is too large"};
    }

    Solid box(const XmlNode&, TextElement& element, Mat4&) {
        const Vec3 size = element.Size("size", Vec3(1));
        // The default bevel is at most a fifth of the shortest side: a box 0.05 thin gets 0.01
        // instead of 0.02. A bevel given in the text is not limited here.
        const float bevel = std::min({0.02f, size.x * 0.2f, size.y * 0.2f, size.z * 0.2f});
        return MakeBox(size, element.Value("bevel", bevel), element.Value("taper", Vec2(1)));
    }

    Solid sphere(const XmlNode&, TextElement& element, Mat4&) {
        const Vec3 size = element.Size("size", Vec3(1));
        const int sides = element.Count("sides", sides_for(std::max({size.x, size.y, size.z})), 3, 64);
        const float square = element.Value("square", 2.0f);
        if (square < 1) element.Fail("square starts at 1");
        return MakeSphere(size, square, sides);
    }

    Solid cylinder(const XmlNode&, TextElement& element, Mat4& matrix) {
        return round(element, matrix, false);
    }
    Solid cone(const XmlNode&, TextElement& element, Mat4& matrix) { return round(element, matrix, true); }

    Solid round(TextElement& element, Mat4& matrix, bool pointed) {
        const float width = element.Value("width", 1.0f), top = element.Value("top", pointed ? 0.0f : width);
        // length may also change the matrix, so it is called once and its result kept.
        const float half = length(element, matrix) * 0.5f;
        const int sides = element.Count("sides", sides_for(std::max(width, top)), 3, 64);
        const float bevel = element.Value("bevel", std::min({0.02f, width * 0.15f, half * 0.3f}));
        // Each point is a radius and a height, centred on the origin. A cone of width 1 and height
        // 2 runs from (0.5, -1) to (0, 1).
        const Vec2 profile[] = {{width * 0.5f, -half}, {top * 0.5f, half}};
        return MakeLathe(profile, sides, bevel);
    }

    Solid capsule(const XmlNode&, TextElement& element, Mat4& matrix) {
        const float width = element.Value("width", 1.0f), radius = width * 0.5f;
        // A capsule cannot be shorter than it is wide; below that it becomes a ball.
        const float half = std::max(length(element, matrix) * 0.5f, radius);
        const int sides = element.Count("sides", sides_for(width), 3, 64);
        std::vector<Vec2> profile;
        // The first four points go from -90 to 0 degrees round the centre of the lower cap, the
        // last four from 0 to 90 round that of the upper one. With width 1 and half 1 the centres
        // lie at -0.5 and 0.5, and the outline runs from -1 to 1.
        for (int i = 0; i < 8; ++i) {
            const float angle = glm::radians(static_cast<float>(i % 4) * 30 - (i < 4 ? 90 : 0));
            const float middle = i < 4 ? radius - half : half - radius;
            profile.emplace_back(std::max(std::cos(angle), 0.0f) * radius, middle + std::sin(angle) * radius);
        }
        // Rounding in the cosine can leave a tiny radius at the poles; zero closes them exactly on
        // the axis.
        profile.front().x = profile.back().x = 0;
        return MakeLathe(profile, sides, 0);
    }

    /// The height, or the way `from` one point `to` another, along which the matrix is then turned.
    float length(TextElement& element, Mat4& matrix) {
        // Without "to" both points are the same, the way is 0 and the height counts. Giving only
        // "from" therefore moves nothing.
        const Vec3 from = element.Value("from", Vec3(0)), to = element.Value("to", from);
        const float height = element.Value("height", 1.0f);
        const float way = glm::distance(from, to);
        if (way == 0) return height;
        // The shape stands along y, and the quarter turn about x lays it along the direction that
        // LookRotation faces. Since the shape is centred, it moves to the midpoint: from (0, 0, 0)
        // to (0, 2, 0) gives length 2 and centre (0, 1, 0).
        const Quat upright = LookRotation(to - from) * FromEuler({90, 0, 0});
        matrix = matrix * PoseMatrix((from + to) * 0.5f, upright, Vec3(1));
        return way;
    }

    Solid lathe(const XmlNode&, TextElement& element, Mat4&) {
        const auto profile = element.Points("profile");
        if (profile.size() < 2) element.Fail("<Lathe> needs a profile of two points or more");
        float widest = 0;
        // A profile's x is a radius, so it is doubled to a width before the sides are chosen: 0.1
        // counts as 0.2 and gives 10 sides.
        for (const Vec2 point : profile) widest = std::max(widest, point.x * 2);
        const int sides = element.Count("sides", sides_for(widest), 3, 64);
        return MakeLathe(profile, sides, element.Value("bevel", 0.015f));
    }

    Solid prism(const XmlNode&, TextElement& element, Mat4&) {
        const auto outline = element.Points("outline");
        if (outline.size() < 3) element.Fail("<Prism> needs an outline of three points or more");
        return MakePrism(outline, element.Value("depth", 1.0f), element.Value("bevel", 0.015f));
    }

    Solid tube(const XmlNode& node, TextElement& element, Mat4&) {
        std::vector<TubeRing> rings;
        for (const XmlNode& child : node.children) {
            if (!child.IsElement()) continue;
            TextElement ring(child);
            if (child.name != "Ring") ring.Fail("a tube has rings, not <" + child.name + ">");
            rings.push_back({ring.Value("position", Vec3(0)), ring.Value("size", Vec2(0))});
            ring.CheckAllRead();
        }
        if (rings.size() < 2) element.Fail("<Tube> needs two rings or more");
        float widest = 0;
        for (const TubeRing& ring : rings) widest = std::max({widest, ring.size.x, ring.size.y});
        const int sides = element.Count("sides", sides_for(widest), 3, 64);
        const int steps = element.Count("steps", 2, 1, 16);
        const float square = element.Value("square", 2.0f);
        if (square < 1) element.Fail("square starts at 1");
        return MakeTube(rings, square, sides, steps, element.Value("end", TubeEnd::Flat));
    }

    Solid courses(const XmlNode&, TextElement& element, Mat4&) {
        Courses c;
        c.size = element.Value("size", c.size);
        c.piece = element.Value("piece", c.piece);
        c.gap = element.Value("gap", c.gap);
        c.depth = element.Value("depth", c.depth);
        c.uneven = element.Value("uneven", c.uneven);
        c.irregular = element.Value("irregular", c.irregular);
        c.lap = element.Value("lap", c.lap);
        c.vary = element.Value("pieceVary", c.vary);
        c.joint = element.Value("joint", c.joint);
        // The tests for zero come first, so the division below has a positive divisor. The
        // quotient estimates the number of pieces: a size of 20 by 10 with pieces of 0.2 by 0.1
        // would make 10000 and is refused.
        if (c.piece.x <= 0 || c.piece.y <= 0 || c.irregular < 0 || c.irregular >= 1 ||
            c.size.x / c.piece.x * c.size.y / c.piece.y > 5000)
            element.Fail("<Courses> needs pieces of a sound size");
        return MakeCourses(c, random);
    }

    /// Makes a shape look made by hand: moved, lighter or darker, its corners out of true.
    void shake(Solid& shape, Place& place) {
        // Drawn into named variables because C++ leaves the order of call arguments open; the same
        // numbers must land on the same axes with any compiler.
        const auto draw = [&] {
            const float x = random.Next(), y = random.Next(), z = random.Next();
            return Vec3(x, y, z);
        };
        const Look& look = place.look;
        if (look.loose > 0) {
            // The turn is in degrees: a looseness of 0.01 scales the draw by 0.01 for the shift
            // and by 1 degree for the turn.
            const Vec3 shift = draw() * look.loose, turn = draw() * look.loose * 100.0f;
            place.matrix = place.matrix * PoseMatrix(shift, FromEuler(turn), Vec3(1));
        }
        if (look.rough <= 0) return;
        // The small start value keeps the division below from dividing by zero when a shape is
        // flat along an axis.
        Vec3 size(1e-3f);
        for (const SolidVertex& vertex : shape.vertices) size = glm::max(size, glm::abs(vertex.position));
        // Waves about as long as the shape: neighbours move together, so rounded edges stay whole.
        const Vec3 phase = draw() * 3.0f, mix = draw();
        // The shift depends on the position alone, so corners that share a place but have
        // different normals move together and no gap opens between faces.
        for (SolidVertex& vertex : shape.vertices) {
            const Vec3 p = vertex.position / size * 2.2f;
            vertex.position += look.rough * Vec3(std::sin(p.y + p.z * mix.x + phase.x),
                                                 std::sin(p.z + p.x * mix.y + phase.y),
                                                 std::sin(p.x + p.y * mix.z + phase.z));
        }
    }

    void add_vertices(const Solid& shape, const Place& place) {
        const Look& look = place.look;
        auto part = std::ranges::find(model.parts, look.material, &ModelPart::material);
        if (part == model.parts.end()) part = model.parts.insert(part, ModelPart{look.material, {}, {}});
        const auto first = static_cast<std::uint32_t>(part->vertices.size());
        // Under an uneven scale the plain matrix would tilt normals off their surface; the inverse
        // transpose keeps them upright on it.
        const auto normals = glm::inverseTranspose(glm::mat3(place.matrix));
        const bool inside_out = glm::determinant(glm::mat3(place.matrix)) < 0;
        // Drawn even when vary is 0, so changing vary does not shift the random numbers of later
        // shapes.
        const float light = 1 + random.Next() * look.vary;

        std::vector<Vec3> points;
        float low = std::numeric_limits<float>::max(), high = -low;
        for (const SolidVertex& vertex : shape.vertices) {
            points.emplace_back(place.matrix * Vec4(vertex.position, 1));
            // Heights are taken after the move into model space, so the bottom colour lies at the
            // shape's lower end however it is turned.
            low = std::min(low, points.back().y);
            high = std::max(high, points.back().y);
        }
        for (std::size_t i = 0; i < points.size(); ++i) {
            const Vec3 normal = normals * shape.vertices[i].normal;
            ModelVertex vertex{points[i], glm::length(normal) > 0 ? glm::normalize(normal) : kUp};
            Color color = look.color;
            if (look.bottom) {
                // A shape without height gets the main colour, and the division by zero is
                // avoided.
                const float t = high > low ? (points[i].y - low) / (high - low) : 1;
                color = {glm::mix(look.bottom->r, color.r, t), glm::mix(look.bottom->g, color.g, t),
                         glm::mix(look.bottom->b, color.b, t), color.a};
            }
            // At height 0.35 this is 0.5, so a ground of 0.4 leaves 1 - 0.4 * 0.5 = 0.8 of the
            // light; at height 0 and below it leaves 0.6.
            const float above = std::clamp(points[i].y / kShadedHeight, 0.0f, 1.0f);
            vertex.color =
                Pack(lit(color, light * shape.vertices[i].shade * (1 - ground_shade * (1 - above))));
            hang(vertex, look.joints);
            part->vertices.push_back(vertex);
        }
        for (std::size_t i = 0; i < shape.indices.size(); i += 3) {
            const auto a = shape.indices[i], b = shape.indices[i + 1], c = shape.indices[i + 2];
            // A mirroring matrix reverses the direction in which corners run, so two of them are
            // swapped to keep the outside facing out. With first = 100, the triangle 0, 1, 2
            // becomes 100, 102, 101.
            part->indices.insert(part->indices.end(),
                                 {first + a, first + (inside_out ? c : b), first + (inside_out ? b : c)});
        }
        vertex_count += points.size();
    }

    /// Bones pull by the fourth power of their nearness: firm along a limb, soft where two of them meet.
    void hang(ModelVertex& vertex, const std::vector<std::string>& names) {
        struct Pull {
            std::uint8_t joint;
            float weight;
        };
        // Without names the loops do nothing and the vertex keeps its default joints and weights.
        std::vector<Pull> pulls;
        float sum = 0;
        for (const std::string& name : names) {
            const Joint& joint = *find_joint(name);
            // The least distance keeps the power finite for a vertex that lies on the bone.
            const float distance =
                std::max(distance_to_line(vertex.position, joint.position, joint.end), 1e-3f);
            pulls.push_back({used_joint(joint), std::pow(distance, -4.0f)});
        }
        std::ranges::sort(pulls, std::greater(), &Pull::weight);
        if (pulls.size() > 4) pulls.resize(4);
        // Summed after the cut to four, so that the pulls that remain share the full 255.
        for (const Pull& pull : pulls) sum += pull.weight;
        int left = 255;
        for (std::size_t i = pulls.size(); i-- > 0;) {  // the strongest takes what rounding leaves
            // Distances of 0.1 and 0.2 pull with 10000 and 625. The weaker gets 625 / 10625 * 255
            // = 15 and the stronger the remaining 240, so the sum is exactly 255.
            const int weight = i == 0 ? left : static_cast<int>(std::lround(pulls[i].weight / sum * 255));
            vertex.joints[i] = pulls[i].joint;
            vertex.weights[i] = static_cast<std::uint8_t>(weight);
            left -= weight;
        }
    }

    // Joints enter the model in the order in which vertices first ask for them, and those that
    // none asks for are left out. The index fits a byte because add_joint stops at kMostJoints.
    std::uint8_t used_joint(const Joint& joint) {
        const auto found = std::ranges::find(model.joints, joint.name);
        const auto index = static_cast<std::uint8_t>(found - model.joints.begin());
        if (found == model.joints.end()) {
            model.joints.push_back(joint.name);
            // Must grow together with model.joints, as both share one index. Joints have no turn
            // at rest, so a shift is enough: for a joint at (0, 1, 0) the point (0, 1.2, 0)
            // becomes (0, 0.2, 0).
            model.to_joint.push_back(glm::translate(Mat4(1), -joint.position));
        }
        return index;
    }

    const Asset<Palette> palette = Assets::LoadNow<Palette>(Palette::kAddress);
    // Each builder starts with the same seed, and all shapes draw from this one source in turn. An
    // additional draw anywhere changes the look of the shapes after it.
    ShapeRandom random{1};
    Model model;
    std::vector<Joint> joints;
    float ground_shade = 0;
    int include_depth = 0;
    std::size_t vertex_count = 0;
};

}  // namespace

void Model::Measure() {
    // The limits start inverted. If there is no vertex they stay so, and the test below leaves the
    // bounds untouched.
    Vec3 low(std::numeric_limits<float>::max()), high = -low;
    for (const ModelPart& part : parts)
        for (const ModelVertex& vertex : part.vertices) {
            low = glm::min(low, vertex.position);
            high = glm::max(high, vertex.position);
        }
    if (low.x <= high.x) bounds = Bounds::Between(low, high);
}

std::shared_ptr<Model> AssetKind<Model>::Read(const AssetFile& file) {
    return ReadElement(file, [](const XmlNode& root) { return ModelBuilder(root).Result(); });
}

void AssetKind<Model>::Needs(const Model& model, AssetNeeds& needs) {
    // Reports the material of each part as a need of the model, including the default one of
    // shapes that name none.
    for (const ModelPart& part : model.parts) needs.Add<Material>(part.material);
}

}  // namespace engine
