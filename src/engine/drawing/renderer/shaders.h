#pragma once

#include <string>

/// The programs that run on the graphics card.
namespace engine::shaders {

/// Whose shadows a scene has: the sun's, or those of its lamps on the floor.
enum class Shadows { Sun, Lamps };

/// What only stands there is cheaper than what has joints or moves.
enum class Motion { Still, Moving };

std::string SurfaceVertex(Motion motion);
std::string SurfaceFragment(Shadows shadows, Motion motion);
/// Only depth, for the sun's shadows.
extern const char* const kDepthFragment;
/// Looks down on a room and draws how high everything stands.
extern const char* const kHeightFragment;
/// From those heights: how much of each lamp reaches each spot of the floor.
std::string FloorShadeFragment();

/// Particles, sprites, texts and lines in the world.
std::string QuadVertex();
extern const char* const kQuadFragment;
extern const char* const kTextFragment;  // onto the finished picture

/// Covers the whole target without any vertices; the rest of the list are its fragments.
extern const char* const kScreenVertex;
std::string SkyFragment();                  // behind everything
extern const char* const kCornerFragment;   // darkness where surfaces meet (ambient occlusion)
extern const char* const kShrinkFragment;   // half the size, for the bloom
extern const char* const kGatherFragment;   // the same for any size at once
extern const char* const kSpreadFragment;   // back to twice the size
std::string DevelopFragment(bool grows);    // the finished picture, or a small one to be enlarged next
extern const char* const kEnlargeFragment;  // larger, with what the last picture knew

extern const char* const kInterfaceVertex;
extern const char* const kInterfaceFragment;

}  // namespace engine::shaders
