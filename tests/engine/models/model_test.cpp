/*
 * Builds models from short texts and measures the resulting meshes, then does the same kind of
 * check on the game's own models and rigs. ModelOf writes the text as a file and loads it the way
 * the game would, so mistakes end up in the log. Three helpers judge a mesh without knowing its
 * shape: by its signed volume, by edges that lack a neighbour and by normals that point against
 * their triangle.
 */
#include "engine/models/model.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <numeric>

#include <glm/geometric.hpp>

#include "engine/content.h"

using namespace engine;

namespace {

/// Null for a text with a mistake, which is then in the log.
Asset<Model> ModelOf(TestContent& content, const std::string& text) {
    // The palette gives the test models a colour to name. These files are written before the model
    // is loaded, since the load follows at once.
    content.Write("Materials/Palette.xml", "<Palette><Color name='oak' value='#804020'/></Palette>");
    content.Write("Materials/Matte.xml", "<Material/>");
    content.Write("Models/Test.xml", text);
    return Assets::LoadNow<Model>("Models/Test");
}

/// Positive for a closed surface whose triangles face outward.
float Volume(const ModelPart& part) {
    float volume = 0;
    for (std::size_t i = 0; i < part.indices.size(); i += 3) {
        const auto p = [&](std::size_t k) { return part.vertices[part.indices[i + k]].position; };
        // The signed volume of the tetrahedron between the triangle and the origin. Over a closed
        // surface the parts outside cancel out, wherever the origin lies; triangles turned inward
        // make the sum negative.
        volume += glm::dot(p(0), glm::cross(p(1), p(2))) / 6;
    }
    return volume;
}

/// How many edges do not have one triangle on each side.
int OpenEdges(const ModelPart& part) {
    const auto key = [&](std::uint32_t index) {
        // Corners are compared by place, rounded to a ten-thousandth, because vertices at the same
        // place may be separate for the sake of their normals.
        const Vec3 p = part.vertices[index].position * 10000.0f;
        return std::array{std::lround(p.x), std::lround(p.y), std::lround(p.z)};
    };
    std::map<std::pair<std::array<long, 3>, std::array<long, 3>>, int> edges;
    for (std::size_t i = 0; i < part.indices.size(); i += 3)
        for (std::size_t k = 0; k < 3; ++k) {
            const auto a = key(part.indices[i + k]), b = key(part.indices[i + (k + 1) % 3]);
            // An edge counts up in one direction and down in the other. Two neighbours that face
            // the same way run along it in opposite directions and leave 0. An edge whose ends
            // fall together counts for nothing.
            if (a < b) ++edges[{a, b}];
            if (b < a) --edges[{b, a}];
        }
    return static_cast<int>(std::ranges::count_if(edges, [](const auto& edge) { return edge.second != 0; }));
}

// Counts corners, not triangles: a triangle with three bad normals adds 3.
int NormalsAgainstTheirFace(const ModelPart& part) {
    int wrong = 0;
    for (std::size_t i = 0; i < part.indices.size(); i += 3) {
        const auto v = [&](std::size_t k) -> const ModelVertex& {
            return part.vertices[part.indices[i + k]];
        };
        const Vec3 ab = v(1).position - v(0).position, ac = v(2).position - v(0).position;
        const Vec3 face = glm::cross(ab, ac);
        // Three points in a line face nowhere, and rounding moves them by less than a micrometre.
        const float nothing = 1e-6f * (glm::length(ab) + glm::length(ac));
        for (std::size_t k = 0; k < 3; ++k) wrong += glm::dot(face, v(k).normal) < -nothing;
    }
    return wrong;
}

}  // namespace

TEST(Models, ShapesAreClosedAndFaceOutward) {
    struct Case {
        const char* shape;
        float volume;
    };
    // The volumes follow from geometry. The capsule is a cylinder of 0.785 with a ball of 0.524.
    // The tapered box shrinks to half its width at the top, which leaves 0.75. The lathe's profile
    // is closed toward the axis at both ends: a ring of 2.36 plus a floor half as high as the
    // ring, 0.39, makes 2.75. The prism is a square of 4 less a notch of 1.
    const Case cases[] = {
        {R"(<Box size="1 2 0.5"/>)", 1},
        {R"(<Box size="1 1 1" taper="0.5 1" bevel="0"/>)", 0.75f},
        {R"(<Sphere size="2" sides="32"/>)", 4.19f},
        {R"(<Sphere size="1" square="6" sides="24"/>)", 0.9f},
        {R"(<Cylinder width="2" height="1" sides="32"/>)", 3.14f},
        {R"(<Cylinder width="2" from="0 0 0" to="3 0 0" sides="32"/>)", 9.42f},
        {R"(<Cone width="2" height="3" sides="32" bevel="0"/>)", 3.14f},
        {R"(<Capsule width="1" height="2" sides="32"/>)", 1.31f},
        {R"(<Lathe profile="0.5 0, 1 0, 1 1, 0.5 1, 0.5 0.5" sides="32"/>)", 2.75f},
        {R"(<Prism outline="0 0, 2 0, 2 2, 1 1, 0 2" depth="1"/>)", 3},
        // A castle's gate and battlements: many corners lie in one line.
        {R"(<Prism outline="-1.3 0, -0.3 0, -0.3 0.5, 0 0.72, 0.3 0.5, 0.3 0, 1.3 0, 1.3 1.05, 1.05 1.05,
                            1.05 0.85, 0.8 0.85, 0.8 1.05, 0.5 1.05, 0.5 0.85, 0.15 0.85, 0.15 1.05, -0.15 1.05,
                            -0.15 0.85, -0.5 0.85, -0.5 1.05, -0.8 1.05, -0.8 0.85, -1.05 0.85, -1.05 1.05,
                            -1.3 1.05" depth="1" bevel="0"/>)",
         2.124f},
        {R"(<Tube sides="32"><Ring size="2 2"/><Ring position="0 1 0" size="2 2"/></Tube>)", 3.14f},
        {R"(<Tube sides="32" end="Round"><Ring size="1 1"/><Ring position="0 0 2" size="1 1"/></Tube>)",
         2.1f},
        {R"(<Mirror><Box position="1 0 0" size="1"/></Mirror>)", 2},
        {R"(<Repeat count="3" step="2 0 0"><Sphere size="2" shading="Flat" sides="32"/></Repeat>)", 12.57f},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.shape);
        TestContent content;
        const auto model = ModelOf(content, std::string("<Model>") + c.shape + "</Model>");
        ASSERT_TRUE(model);
        const ModelPart& part = model->parts.at(0);
        // Five percent leaves room for bevels and for round shapes made of flat sides; a circle of
        // 32 sides lacks about 0.6 percent of its area.
        EXPECT_NEAR(Volume(part), c.volume, c.volume * 0.05f);
        EXPECT_EQ(OpenEdges(part), 0);
        EXPECT_EQ(NormalsAgainstTheirFace(part), 0);
    }
}

TEST(Models, ALimbBendsBetweenItsJointsAndAMirrorExchangesLeftAndRight) {
    TestContent content;
    const auto model = ModelOf(content, R"(<Model>
        <Mirror><Joint name="arm_r" position="1 2 0"><Joint name="hand_r" position="1 1 0" end="1 0 0"/></Joint></Mirror>
        <Mirror><Tube joints="arm_r hand_r"><Ring position="1 2 0" size="0.2 0.2"/><Ring position="1 0 0" size="0.2 0.2"/>
        </Tube></Mirror></Model>)");
    // Two joints are written and the mirror adds two more, with _r exchanged for _l in their
    // names.
    ASSERT_EQ(model->joints.size(), 4u);
    for (const ModelVertex& vertex : model->parts[0].vertices) {
        // Weights are whole numbers that share out 255, so rounding must not lose or add one.
        EXPECT_EQ(std::accumulate(std::begin(vertex.weights), std::end(vertex.weights), 0), 255);
        const std::string& nearest = model->joints[vertex.joints[0]];
        EXPECT_TRUE(nearest.ends_with(vertex.position.x > 0 ? "_r" : "_l"));
        if (vertex.position.y == 1) {
            // At the height of the hand's joint both bones pull equally. 255 cannot be halved, so
            // 128 and 127 have to pass.
            EXPECT_NEAR(vertex.weights[0], vertex.weights[1], 1);
        } else {
            // The arm runs from 2 down to 1 and the hand from 1 to 0, so the strongest joint
            // changes at 1.
            EXPECT_EQ(nearest.starts_with("arm"), vertex.position.y > 1);
        }
    }
}

TEST(Models, MistakesAreNamedWithTextAndLine) {
    const std::pair<const char*, const char*> cases[] = {
        {"<Model>\n<Box colour='oak'/></Model>", "line 2: <Box> has no colour"},
        {"<Model><Box color='oka'/></Model>", "line 1: no colour is called \"oka\""},
        {"<Model>\n\n<Ball/></Model>", "line 3: <Ball> is no shape"},
        {"<Model><Box size='1 x 1'/></Model>", "line 1: size=\"1 x 1\" is no row of 3 numbers"},
        {"<Model><Box joints='tail'/></Model>", "line 1: no joint is called \"tail\""},
        {"<Model><Include model='Models/None'/></Model>", "line 1: Models/None: no such file"},
        {"<Material/>", "line 1: expected <Model>"},
    };
    for (const auto& [text, message] : cases) {
        TestContent content;
        EXPECT_FALSE(ModelOf(content, text)) << text;
        // Compares the whole log: a mistake gives exactly one message, with the model's address in
        // front and the line in the text.
        EXPECT_EQ(content.TakeLog(), std::vector{std::string("Models/Test: ") + message});
    }
}

TEST(Models, EveryModelOfTheGameCanBeRead) {
    auto load = Assets::LoadAll<Model>("Models");
    // Loading goes on in the background of the call, so it has to be finished before the status
    // and the result are read.
    Assets::FinishAll();
    ASSERT_EQ(load.Status(), LoadStatus::Done);
    for (const auto& [address, model] : load.Get())
        for (const ModelPart& part : model->parts) {
            EXPECT_EQ(NormalsAgainstTheirFace(part), 0) << address;
            // A part holds just the address of its material, and a wrong one would not show until
            // it is loaded.
            EXPECT_TRUE(Assets::LoadNow<Material>(part.material)) << address;
        }
    Assets::Reset();
}

TEST(Models, SkinsAndRigsHaveTheirJointsInTheSamePlaces) {
    const std::pair<const char*, const char*> pairs[] = {
        {"Models/Undead/Skeleton", "Characters/HumanRig"},
        {"Models/Clothes/Shirt", "Characters/HumanRig"},
        {"Models/Beasts/Rat", "Characters/RatRig"},
        {"Models/Beasts/Spider", "Characters/SpiderRig"},
        {"Models/Beasts/HellDog", "Characters/HellDogRig"},
        {"Models/Beasts/Demon", "Characters/DemonRig"},
        {"Models/Beasts/DemonMinion", "Characters/DemonMinionRig"},
        {"Models/Beasts/DemonBat", "Characters/DemonBatRig"},
    };
    for (const auto& [skin, rig] : pairs) {
        const auto model = Assets::LoadNow<Model>(skin);
        const SceneObject& root = Instantiate(*Assets::LoadNow<Template>(rig));
        for (std::size_t i = 0; i < model->joints.size(); ++i) {
            // Searches below this rig alone. Rigs of earlier pairs are still in the scene and may
            // use the same joint names.
            const SceneObject* joint = root.FindNamed(model->joints[i]);
            ASSERT_TRUE(joint) << model->joints[i];
            // to_joint leads from the model's space into that of the joint, in the same order as
            // the names. If skin and rig agree, the joint's own position lands on the origin;
            // otherwise the skin would be bent about the wrong point.
            const Vec3 in_joint(model->to_joint[i] * Vec4(joint->Position(), 1));
            EXPECT_LT(glm::length(in_joint), 0.001f) << skin << ": " << model->joints[i];
        }
    }
    // The rigs were put into the scene and the models kept by the assets, so both are cleared for
    // the tests that follow.
    Scene::Reset();
    Assets::Reset();
}
