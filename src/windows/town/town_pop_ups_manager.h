#pragma once

/// What the player is told when he comes home: pay, rewards, the end of a training, invitations. They come
/// one after the other, each after some seconds without a window or a lesson.
namespace TownPopUpsManager {

void Reset();
/// From here on it hears of each scene.
void Init();
void Update();

}  // namespace TownPopUpsManager
