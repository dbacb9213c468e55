#include "engine/drawing/renderer/shaders.h"

#include "engine/drawing/window.h"

namespace engine::shaders {
namespace {

constexpr char kVersion[] = "#version 330 core\n";

// Matches ViewBlock in view.h.
constexpr char kView[] = R"(
layout(std140) uniform View {
    mat4 view_projection;
    mat4 shadow_map;       // from the world to the shadow map, each part from 0 to 1
    vec4 eye;
    vec4 sky_light;
    vec4 ground_light;
    vec4 sun_direction;    // toward the sun; w: strength of its shadows
    vec4 sun_color;        // w: size of a texel of the shadow map in metres
    vec4 fog_color;        // w: share of the light lost in a metre
    vec4 fog_start;
    vec4 lamp_place[16];   // w: range
    vec4 lamp_color[16];   // w: 1 when it casts shadows
    ivec4 lamp_count;
    mat4 view_before;      // of the last picture
};
vec3 AddFog(vec3 color, vec3 place) {
    float way = max(distance(place, eye.xyz) - fog_start.x, 0.0);
    return mix(fog_color.rgb, color, exp(-fog_color.w * way));
}
)";

/// How hard the shadows try.
const char* effort() {
    return Window::IsSlow() ? "const int kSunSamples = 1, kLampSteps = 14; const bool kHasTime = false;\n"
                            : "const int kSunSamples = 4, kLampSteps = 28; const bool kHasTime = true;\n";
}

/// Small pictures also tell where everything was in the last one (motion vectors), so that they can be
/// enlarged. Their shapes are drawn one by one: what all corners share is then read once.
std::string kind_of(Motion motion) {
    return std::string(motion == Motion::Moving ? "#define MOVES\n" : "") +
           (Window::IsSlow() ? "#define REMEMBERS\nuniform vec4 shape[6];\n" : "");
}

}  // namespace

std::string SurfaceVertex(Motion motion) {
    return std::string(kVersion) + kind_of(motion) + kView + R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec4 color;
layout(location = 3) in uvec4 joints;
layout(location = 4) in vec4 weights;
// Three texels hold a pose, row by row. Each shape has its pose, colour, glow with roughness, and
// metal with the place of its joints' poses, whether it is transparent and its snow. Small pictures
// also know where all that moves was: those poses of the joints lie `-last.z` behind the others, and a
// shape without joints has its one pose at `-last.y`.
uniform samplerBuffer shapes;
#ifdef REMEMBERS
vec4 Record(int i) { return shape[i]; }
#else
uniform int first;
vec4 Record(int i) { return texelFetch(shapes, (first + gl_InstanceID) * 6 + i); }
flat out vec4 glow;
flat out vec3 kind;  // metal, 1 for what can be seen through, snow
#endif
out vec3 place;
// Taken inside the triangle: beside a thin one they run wild, which shows as black and white specks.
centroid out vec3 facing;
centroid out vec4 tint;
#if defined(MOVES) && defined(REMEMBERS)
out vec3 here, before;  // in this picture and in the last one
#endif

#ifdef MOVES
vec4[3] Bent(int at) {
    vec4 rows[3] = vec4[3](vec4(0.0), vec4(0.0), vec4(0.0));
    for (int i = 0; i < 3; ++i)
        for (int j = 0; j < 4; ++j) rows[i] += weights[j] * texelFetch(shapes, at + int(joints[j]) * 3 + i);
    return rows;
}
#endif

void main() {
    vec4 last = Record(5);
    vec4 rows[3] = vec4[3](Record(0), Record(1), Record(2));
    vec4 p = vec4(position, 1.0);
#ifdef MOVES
    if (last.y > 0.0) rows = Bent(int(last.y));
#endif
#if defined(MOVES) && defined(REMEMBERS)
    vec4 old[3];
    for (int i = 0; i < 3; ++i) old[i] = texelFetch(shapes, max(int(-last.y), 0) + i);
    if (last.y > 0.0) old = Bent(int(last.y - last.z));
    before = (view_before * vec4(dot(old[0], p), dot(old[1], p), dot(old[2], p), 1.0)).xyw;
#endif
    place = vec3(dot(rows[0], p), dot(rows[1], p), dot(rows[2], p));
    // Divided by the squared scale, normals stay upright on stretched shapes.
    mat3 turn = transpose(mat3(rows[0].xyz, rows[1].xyz, rows[2].xyz));
    vec3 upright = normal / max(vec3(dot(turn[0], turn[0]), dot(turn[1], turn[1]), dot(turn[2], turn[2])), 1e-9);
    facing = turn * upright;
    vec4 shown = Record(3);
    tint = vec4(pow(color.rgb, vec3(2.2)) * shown.rgb, color.a * shown.a);
#ifndef REMEMBERS
    glow = Record(4);
    kind = last.xzw;
#endif
    gl_Position = view_projection * vec4(place, 1.0);
#if defined(MOVES) && defined(REMEMBERS)
    here = gl_Position.xyw;
#endif
}
)";
}

std::string SurfaceFragment(Shadows shadows, Motion motion) {
    return std::string(kVersion) + kind_of(motion) + (shadows == Shadows::Sun ? "#define SUN\n" : "") +
           effort() + kView + R"(
in vec3 place;
centroid in vec3 facing;
centroid in vec4 tint;
#ifdef REMEMBERS
#define glow shape[4]
#define kind shape[5].xzw
#else
flat in vec4 glow;  // w: roughness
flat in vec3 kind;
#endif
uniform ivec3 lamps;  // how many may reach the shape, then which, four bits each
#ifdef SUN
uniform sampler2DShadow sun_shadow;
#else
uniform sampler2D lamp_shade;   // one lamp each
uniform sampler2D floor_shade;  // three lamps, and the darkness below things
#endif
layout(location = 0) out vec4 result;
#ifdef REMEMBERS
layout(location = 1) out vec2 way;  // back to where this was in the last picture; 4 when it stands still
#ifdef MOVES
in vec3 here, before;
#endif
#endif

vec3 normal, to_eye, albedo, shine;
float gloss;

float Sharpened(float x) {
    if (kHasTime) return pow(max(x, 0.0), gloss);
    x = max(1.0 + (x - 1.0) * gloss / 8.0, 0.0);  // to the eighth: nearly the same
    x *= x;
    x *= x;
    return x * x;
}

// What a light from this direction adds. It reaches a little around corners, as light in a room does.
vec3 Lit(vec3 to_light, vec3 light, float wrap) {
    float straight = dot(normal, to_light);
    float soft = max((straight + wrap) / (1.0 + wrap), 0.0);
    vec3 half_way = normalize(to_light + to_eye);
    float mirrored = Sharpened(dot(normal, half_way)) * (gloss + 8.0) / 32.0 * max(straight, 0.0);
    return light * (albedo * soft + shine * mirrored);
}

#ifdef SUN
float SunReaches() {
    // The lower the sun stands above a surface, the further the blur's samples reach below it.
    float slope = sqrt(max(1.0 - pow(dot(normal, sun_direction.xyz), 2.0), 0.0));
    vec3 at = (shadow_map * vec4(place + normal * (0.01 + 4.0 * slope * sun_color.w), 1.0)).xyz;
    if (any(lessThan(at, vec3(0.0))) || any(greaterThan(at, vec3(1.0)))) return 1.0;
    vec2 texel = 1.0 / vec2(textureSize(sun_shadow, 0));
    vec2 first_sample = vec2(-0.5 * float(kSunSamples - 1));
    float sum = 0.0;
    for (int y = 0; y < kSunSamples; ++y)
        for (int x = 0; x < kSunSamples; ++x)
            sum += texture(sun_shadow, vec3(at.xy + (vec2(x, y) + first_sample) * texel, at.z));
    vec2 edge = smoothstep(0.0, 0.06, min(at.xy, 1.0 - at.xy));
    return mix(1.0, sum / float(kSunSamples * kSunSamples), edge.x * edge.y * sun_direction.w);
}
#endif

void main() {
    vec4 surface = tint;
    normal = normalize(gl_FrontFacing ? facing : -facing);
#ifdef SUN
    // Deeper snow holds on steeper slopes. Thin snow lets the shapes below show through.
    float snow = smoothstep(0.0, 0.2, normal.y - 1.0 + 0.7 * kind.z) * min(kind.z * 1.1, 0.97);
    surface.rgb = mix(surface.rgb, vec3(0.8, 0.85, 0.92), snow);
#endif
    to_eye = normalize(eye.xyz - place);
    float roughness = glow.w;
    gloss = exp2(10.0 * (1.0 - roughness) + 1.0);
    albedo = surface.rgb * (1.0 - 0.7 * kind.x);
    shine = mix(vec3(0.04), surface.rgb, kind.x);

    vec3 around = mix(ground_light.rgb, sky_light.rgb, normal.y * 0.5 + 0.5);
    float rim = pow(1.0 - max(dot(normal, to_eye), 0.0), 4.0);
    vec3 color = around * (albedo + shine * 0.5 + rim * (0.25 + shine));

#ifdef SUN
    color += Lit(sun_direction.xyz, sun_color.rgb * SunReaches(), 0.1);
    vec4 reached = vec4(1.0), floor_reached = vec4(1.0);
#else
    vec4 reached = vec4(1.0), floor_reached = vec4(1.0);
    // The shade is known for the floor only; higher up it would darken the feet that cast it.
    float near_floor = (1.0 - smoothstep(0.035, 0.07, place.y)) * smoothstep(0.2, 0.8, normal.y);
    if (near_floor > 0.0 && lamp_count.y == 1) {
        vec2 at = (shadow_map * vec4(place, 1.0)).xy;
        reached = mix(vec4(1.0), texture(lamp_shade, at), near_floor);
        floor_reached = mix(vec4(1.0), texture(floor_shade, at), near_floor);
        color *= floor_reached.w;
    }
#endif
    for (int n = 0; n < lamps.x; ++n) {
        int i = ((n < 8 ? lamps.y : lamps.z) >> (n * 4 & 31)) & 15;
        vec3 way = lamp_place[i].xyz - place;
        float squared = dot(way, way);
        float share = squared / (lamp_place[i].w * lamp_place[i].w);
        if (share >= 1.0) continue;
        float fade = (1.0 - share) * (1.0 - share) / (0.7 + 0.3 * squared);
        if (i < 4) fade *= reached[i];
        else if (i < 7) fade *= floor_reached[i - 4];
        fade *= 0.3 + 0.7 * floor_reached.w;
        color += Lit(way * inversesqrt(max(squared, 1e-6)), lamp_color[i].rgb * fade, 0.3);
    }
    color += glow.rgb;
    result = vec4(min(AddFog(color, place), vec3(60.0)), mix(1.0, surface.a, max(kind.y, 0.0)));
#ifdef REMEMBERS
    way = vec2(4.0);
#ifdef MOVES
    way = before.xy / before.z - here.xy / here.z;
#endif
#endif
}
)";
}

const char* const kDepthFragment = R"(#version 330 core
void main() {}
)";

const char* const kHeightFragment = R"(#version 330 core
in vec3 place;
out float height;
void main() { height = place.y; }
)";

std::string FloorShadeFragment() {
    return std::string(kVersion) + effort() + kView + R"(
in vec2 uv;
uniform sampler2D heights;
uniform vec4 area;  // the corner and size of the floor that the map covers, in metres
layout(location = 0) out vec4 lamps;
layout(location = 1) out vec4 more;

// Walks from the floor toward the lamp and remembers by how little the light passes what stands there.
float Reaches(vec3 from, int lamp) {
    if (lamp >= lamp_count.x || lamp_color[lamp].w == 0.0) return 1.0;
    vec3 way = lamp_place[lamp].xyz - from;
    float length_on_floor = length(way.xz);
    if (dot(way, way) > lamp_place[lamp].w * lamp_place[lamp].w) return 1.0;
    // Above two metres nothing casts shadows, so the walk ends there or shortly before the lamp.
    float last = min(1.0 - 0.15 / max(length_on_floor, 0.3), 2.0 / max(way.y, 0.01));
    float open = 1.0;
    float texel = area.z / float(textureSize(heights, 0).x);
    float blur = log2(max(last * length_on_floor / float(kLampSteps) / texel * 0.8, 1.0));
    for (int i = 0; i < kLampSteps; ++i) {
        float t = last * (float(i) + 0.5) / float(kLampSteps);
        vec3 at = from + way * t;
        // Steps are wide, so each looks at the mean height of its surroundings.
        float height = textureLod(heights, (at.xz - area.xy) / area.zw, blur).r;
        // Shadows grow softer away from what casts them.
        float softness = 0.12 + 0.5 * t;
        open = min(open, clamp((at.y - height) / softness + 0.6, 0.0, 1.0));
    }
    return open * open * (3.0 - 2.0 * open);
}

// Little light from around reaches the floor beside and below things.
float Open(vec2 spot) {
    float covered = 0.0;
    for (int i = 0; i < 16; ++i) {
        float angle = float(i) * 2.39996;
        float radius = 0.5 * sqrt((float(i) + 0.5) / 16.0);
        vec2 at = spot + radius * vec2(cos(angle), sin(angle));
        covered += smoothstep(0.05, 0.5, texture(heights, (at - area.xy) / area.zw).r) * (1.0 - radius);
    }
    return 1.0 - 0.9 * min(covered / 7.0, 1.0);
}

void main() {
    vec3 from = vec3(area.x + uv.x * area.z, 0.0, area.y + uv.y * area.w);
    lamps = vec4(Reaches(from, 0), Reaches(from, 1), Reaches(from, 2), Reaches(from, 3));
    more = vec4(Reaches(from, 4), Reaches(from, 5), Reaches(from, 6), Open(from.xz));
}
)";
}

std::string QuadVertex() {
    return std::string(kVersion) + kView + R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 corner;
layout(location = 2) in vec4 color;
layout(location = 3) in vec2 light;  // how bright, and how much it adds to what is behind
out vec2 uv;
out vec4 tint;
out float fog;
flat out float glow;
flat out float adds;
void main() {
    uv = corner;
    tint = color;
    glow = light.x;
    adds = light.y;
    fog = 1.0 - AddFog(vec3(0.0), position).r / max(fog_color.r, 1e-6);
    gl_Position = view_projection * vec4(position, 1.0);
}
)";
}

const char* const kQuadFragment = R"(#version 330 core
in vec2 uv;
in vec4 tint;
in float fog;
flat in float glow;
flat in float adds;
uniform sampler2D picture;
layout(location = 0) out vec4 result;
layout(location = 1) out vec4 way;  // where it hides what is behind: 5, and how near it is
void main() {
    vec4 texel = texture(picture, uv) * tint;
    vec3 light = pow(texel.rgb, vec3(2.2)) * glow;
    result = vec4(light * texel.a * fog, texel.a * (1.0 - adds));
    way = result.a > 0.5 ? vec4(5.0, 1.0 - gl_FragCoord.z, 0.0, 1.0) : vec4(0.0);
}
)";

const char* const kTextFragment = R"(#version 330 core
in vec2 uv;
in vec4 tint;
uniform sampler2D picture;
uniform sampler2D depths;  // of what stands in the scene
uniform vec2 size;         // of what is drawn into
out vec4 result;
void main() {
    vec4 texel = texture(picture, uv) * tint;
    float is_nearer = step(gl_FragCoord.z, texture(depths, gl_FragCoord.xy / size).r);
    result = vec4(texel.rgb, 1.0) * texel.a * is_nearer;
}
)";

const char* const kScreenVertex = R"(#version 330 core
out vec2 uv;
void main() {
    uv = vec2((gl_VertexID << 1) & 2, gl_VertexID & 2);
    gl_Position = vec4(uv * 2.0 - 1.0, 0.0, 1.0);
}
)";

std::string SkyFragment() {
    return std::string(kVersion) + kView + R"(
in vec2 uv;
uniform mat4 back;  // from the view to the world
uniform vec4 background;
layout(location = 0) out vec4 result;
layout(location = 1) out vec2 way;
void main() {
    vec4 far = back * vec4(uv * 2.0 - 1.0, 1.0, 1.0);
    float rise = normalize(far.xyz / far.w - eye.xyz).y;
    // Toward the horizon the air is as thick as the fog before distant things.
    float haze = fog_color.w > 0.0 ? exp(-max(rise, 0.0) * 7.0) : 0.0;
    result = vec4(mix(background.rgb, fog_color.rgb, haze) * background.a, background.a);
    way = vec2(4.0);
}
)";
}

const char* const kCornerFragment = R"(#version 330 core
in vec2 uv;
uniform sampler2D depths;
uniform vec4 lens;  // size of the view one metre away, near and far distance
out float shade;

float Far(vec2 at) {
    float depth = texture(depths, at).r * 2.0 - 1.0;
    return 2.0 * lens.z * lens.w / (lens.w + lens.z - depth * (lens.w - lens.z));
}
vec3 Place(vec2 at) { return vec3((at - 0.5) * lens.xy, 1.0) * Far(at); }

void main() {
    vec3 here = Place(uv);
    vec2 texel = 1.0 / vec2(textureSize(depths, 0));
    vec3 right = Place(uv + vec2(texel.x, 0.0)) - here, left = here - Place(uv - vec2(texel.x, 0.0));
    vec3 up = Place(uv + vec2(0.0, texel.y)) - here, down = here - Place(uv - vec2(0.0, texel.y));
    vec3 normal = normalize(cross(abs(up.z) < abs(down.z) ? up : down, abs(right.z) < abs(left.z) ? right : left));
    // Sixteen turns of the same pattern, which the finished picture averages.
    ivec2 cell = ivec2(gl_FragCoord.xy) & 3;
    float turn = float((cell.x * 4 + cell.y * 7 + cell.x * cell.y) & 15) * 0.3927;
    float radius = 0.55, covered = 0.0;
    vec2 reach = min(radius / (lens.xy * here.z), vec2(0.12));
    for (int i = 0; i < 10; ++i) {
        float angle = turn + float(i) * 2.39996;
        vec2 at = uv + reach * sqrt((float(i) + 0.5) / 10.0) * vec2(cos(angle), sin(angle));
        vec3 way = Place(at) - here;
        float squared = dot(way, way);
        float rise = dot(way, normal) * inversesqrt(squared + 1e-4);
        covered += max(rise - 0.12, 0.0) * max(1.0 - squared / (radius * radius), 0.0);
    }
    shade = clamp(1.0 - covered * 0.32, 0.0, 1.0);
}
)";

const char* const kShrinkFragment = R"(#version 330 core
in vec2 uv;
uniform sampler2D picture;
uniform float first;  // 1 for the first step, which holds back single glaring pixels
out vec3 result;
void main() {
    vec2 texel = 0.5 / vec2(textureSize(picture, 0));
    vec3 sum = vec3(0.0);
    float weights = 0.0;
    for (int y = -1; y <= 1; ++y)
        for (int x = -1; x <= 1; ++x) {
            vec3 color = texture(picture, uv + vec2(x, y) * 2.0 * texel).rgb;
            float weight = (2.0 - abs(float(x))) * (2.0 - abs(float(y)));
            weight /= 1.0 + first * max(color.r, max(color.g, color.b));
            sum += color * weight;
            weights += weight;
        }
    result = sum / weights;
}
)";

const char* const kGatherFragment = R"(#version 330 core
in vec2 uv;
uniform sampler2D picture;
out vec3 result;
void main() {
    // Each look between four pixels gives their mean; single glaring ones are held back.
    vec2 size = vec2(textureSize(picture, 0)), texel = 1.0 / size;
    int looks = int(dFdx(uv.x) * size.x * 0.5 + 0.5);
    vec2 corner = uv - float(looks - 1) * texel;
    vec3 sum = vec3(0.0);
    float weights = 0.0;
    for (int y = 0; y < looks; ++y)
        for (int x = 0; x < looks; ++x) {
            vec3 color = texture(picture, corner + vec2(x, y) * 2.0 * texel).rgb;
            float weight = 1.0 / (1.0 + max(color.r, max(color.g, color.b)));
            sum += color * weight;
            weights += weight;
        }
    result = sum / weights;
}
)";

const char* const kSpreadFragment = R"(#version 330 core
in vec2 uv;
uniform sampler2D picture;
out vec4 result;
void main() {
    vec2 texel = 1.0 / vec2(textureSize(picture, 0));
    vec3 sum = vec3(0.0);
    for (int y = -1; y <= 1; ++y)
        for (int x = -1; x <= 1; ++x)
            sum += texture(picture, uv + vec2(x, y) * texel).rgb * (2.0 - abs(float(x))) * (2.0 - abs(float(y)));
    result = vec4(sum / 16.0, 1.0);
}
)";

std::string DevelopFragment(bool grows) {
    return std::string(kVersion) + (grows ? "#define GROWS\n" : "") + R"(
in vec2 uv;
uniform sampler2D picture;
uniform sampler2D bloom;
uniform sampler2D corners;
uniform vec4 tint;      // w: exposure
uniform vec4 strength;  // bloom, vignette, saturation, darkness of corners
layout(location = 0) out vec4 result;
#ifdef GROWS
uniform sampler2D depths;
uniform sampler2D ways;
uniform mat4 back;   // from this view to the last one
uniform vec2 shift;  // how far the picture was moved
layout(location = 1) out vec4 way;  // from 0 to 1: the coarse and the fine part across, then up

// Finds where this was in the last picture, and whether it moves by itself. An edge goes with what is nearer.
float FindWay() {
    ivec2 cell = ivec2(gl_FragCoord.xy), nearest = cell, most = textureSize(depths, 0) - 1;
    float depth = texelFetch(depths, cell, 0).r;
    for (int i = 0; i < 4; ++i) {
        ivec2 side = clamp(cell + ivec2(i < 2 ? 2 * i - 1 : 0, i < 2 ? 0 : 2 * i - 5), ivec2(0), most);
        float there = texelFetch(depths, side, 0).r;
        nearest = there < depth ? side : nearest;
        depth = min(depth, there);
    }
    vec2 own = texelFetch(ways, nearest, 0).rg, at = (vec2(nearest) + 0.5) / vec2(most + 1) - shift;
    if (own.x > 4.5) depth = 1.0 - own.y;  // what is flat leaves no depth
    vec4 place = back * vec4(vec3(at, depth) * 2.0 - 1.0, 1.0);
    bool moves = depth < 1.0 && own.x < 2.0;
    vec2 steps = 255.0 * clamp(moves ? own * 0.5 + shift : place.xy / place.w * 0.5 + 0.5 - at, -0.49, 0.49) + 128.0;
    way = vec4(floor(steps) / 255.0, fract(steps)).xzyw;
    return moves ? 1.0 : 0.0;
}
#endif

// Bright colours fade to white as on film instead of breaking off (tone mapping).
vec3 Film(vec3 x) { return clamp(x * (2.51 * x + 0.03) / (x * (2.43 * x + 0.59) + 0.14), 0.0, 1.0); }

void main() {
    vec4 scene = texture(picture, uv);
    // Before a clear background a glow covers as much as it is bright.
    scene.a = max(scene.a, min(max(scene.r, max(scene.g, scene.b)), 1.0));
    // Four samples between texels average exactly the sixteen turns of the pattern.
    float open = 0.0;
    vec2 texel = 1.0 / vec2(textureSize(corners, 0));
    vec2 between = floor(uv / texel + 0.5) * texel;
    for (int y = -1; y <= 1; y += 2)
        for (int x = -1; x <= 1; x += 2) open += texture(corners, between + vec2(x, y) * texel).r;
    // Where the background shows through, the light is only a part of the surface's.
    vec3 color = scene.rgb / max(scene.a, 0.01) * mix(1.0, open / 4.0, strength.w);
    color = mix(color, texture(bloom, uv).rgb, strength.x);
    vec2 off = (uv - 0.5) * 2.0;
    color *= 1.0 - strength.y * smoothstep(0.3, 2.0, dot(off, off));
    color = Film(color * tint.rgb * tint.w * 0.7);
    float grey = dot(color, vec3(0.2126, 0.7152, 0.0722));
    color = pow(max(mix(vec3(grey), color, strength.z), 0.0), vec3(1.0 / 2.2));
    // A little noise hides the steps in dark slopes of light.
    float noise = fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715))));
    result = vec4(color + (noise - 0.5) / 255.0, scene.a);
#ifdef GROWS
    result.a = FindWay();
#endif
}
)";
}

const char* const kEnlargeFragment = R"(#version 330 core
in vec2 uv;
uniform sampler2D picture;  // a: whether it moves by itself
uniform sampler2D ways;     // back to where everything was
uniform sampler2D before;   // the last picture, large
uniform vec3 shift;         // how far this picture was moved, in its own pixels; z: 1 when there is none before
layout(location = 0) out vec4 result;  // a: what the next picture must know
layout(location = 1) out vec4 shown;

void main() {
    ivec2 size = textureSize(picture, 0);
    vec2 at = uv * vec2(size);
    ivec2 cell = clamp(ivec2(floor(at + shift.xy)), ivec2(1), size - 2);
    // From this pixel to the middle of the nearest sample.
    vec2 off = vec2(cell) + 0.5 - shift.xy - at;
    vec4 here = texelFetch(picture, cell, 0);
    vec4 left = texelFetch(picture, cell - ivec2(1, 0), 0), right = texelFetch(picture, cell + ivec2(1, 0), 0);
    vec4 below = texelFetch(picture, cell - ivec2(0, 1), 0), above = texelFetch(picture, cell + ivec2(0, 1), 0);
    vec3 mean = 0.2 * (here.rgb + left.rgb + right.rgb + below.rgb + above.rgb);
    vec3 spread = 0.5 * (max(max(here.rgb, max(left.rgb, right.rgb)), max(below.rgb, above.rgb)) -
                         min(min(here.rgb, min(left.rgb, right.rgb)), min(below.rgb, above.rgb)));
    mean -= 0.4 * (off.x * (right.rgb - left.rgb) + off.y * (above.rgb - below.rgb));

    vec4 way = texelFetch(ways, cell, 0);
    vec2 was = uv + way.xz + (way.yw - 128.0) / 255.0;

    // Between its pixels that one would blur more and more. Those beyond them, on the sides where it blurs, keep it
    // sharp: two are enough, across one diagonal in this picture and across the other in the next.
    vec2 large = vec2(textureSize(before, 0)), spot = clamp(was * large, vec2(1.5), large - 1.5);
    vec2 f = fract(spot - 0.5), blur = f - f * f + 0.001;
    float most = max(blur.x, blur.y);
    vec2 side = 1.45 / most * blur * vec2(shift.x < 0.0 ? -1.0 : 1.0, 1.0);
    vec4 kept = texture(before, was);
    vec3 beyond = texelFetch(before, ivec2(spot - side), 0).rgb + texelFetch(before, ivec2(spot + side), 0).rgb;
    vec3 sharp = kept.rgb + most * 0.5 * (kept.rgb - 0.5 * beyond);

    // What looks as it did gains detail; where things have changed, the present counts.
    vec3 change = abs((kept.rgb + beyond) / 3.0 - mean) - 0.6 * spread;
    float trust = 1.0 - smoothstep(0.005, 0.04, max(change.r, max(change.g, change.b)));
    // Alpha tells how many samples have added up here: from a half on for what stands still, below for the rest.
    bool moves = here.a > 0.5, moved = kept.a < 0.5;
    if (moves != moved) trust = 0.0;
    float known = min(20.0 * kept.a - (moved ? 0.0 : 10.0), mix(1.0, 10.0, trust));
    if ((moved && !moves) || was != clamp(was, 0.0, 1.0) || shift.z > 0.0) known = 0.0;
    float gained = 0.3 + exp2(-16.0 * dot(off, off)), sum = known + gained;

    // The nearer a sample, the more it counts: by a bell curve. While little is known, all count alike.
    vec2 after = exp2(-5.0 - 10.0 * off), ahead = exp2(-10.0) / after;
    vec3 now = (here.rgb + left.rgb * ahead.x + right.rgb * after.x + below.rgb * ahead.y + above.rgb * after.y) /
               (1.0 + ahead.x + after.x + ahead.y + after.y);
    now = mix(now, mean, 1.0 / (1.0 + known * known));
    vec3 steady = mix(clamp(sharp, mean - spread, mean + spread), clamp(sharp, 0.0, 1.0), trust);
    // Without noise, small differences would be rounded away in every picture and stay for ever.
    float noise = fract(52.9829189 * fract(dot(gl_FragCoord.xy + 89.4 * shift.x, vec2(0.06711056, 0.00583715))));
    result = vec4(mix(steady, now, gained / sum) + (noise - 0.5) / 255.0, min(sum / 20.0, 0.49) + (moves ? 0.0 : 0.5));
    shown = vec4(result.rgb, 1.0);
}
)";

const char* const kInterfaceVertex = R"(#version 330 core
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 corner;
layout(location = 2) in vec4 color;
uniform vec2 size;
out vec2 uv;
out vec4 tint;
void main() {
    uv = corner;
    tint = color;
    gl_Position = vec4(position / size * 2.0 - 1.0, 0.0, 1.0);
}
)";

const char* const kInterfaceFragment = R"(#version 330 core
in vec2 uv;
in vec4 tint;
uniform sampler2D picture;
uniform int look;  // of BatchLook
uniform vec3 glow;
out vec4 result;
void main() {
    vec4 texel = texture(picture, uv);
    if (look == 1) texel = vec4(1.0, 1.0, 1.0, texel.r);
    if (look == 2) texel = vec4(1.0, 1.0, 1.0, 1.0 - texel.r);
    result = texel * tint + vec4(glow, 0.0);
}
)";

}  // namespace engine::shaders
