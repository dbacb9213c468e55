#pragma once

#include <memory>
#include <vector>

#include "core/animations/animation_base.h"
#include "core/assets/assets_manager.h"

/// Turns something so that it looks from the player to the camera. Nothing happens without one of them.
void FaceCamera(engine::SceneObject& turned);

/// A sign over a fighter that shows, moves, faces the camera, fades out and returns to the pool.
class VFXFadingEffect : public AssetsBase {
public:
    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Enabled() override;
    void Update() override;

protected:
    explicit VFXFadingEffect(std::unique_ptr<AnimationBase> fade);

    std::unique_ptr<AnimationBase> showAnimation, positionAnimation;

private:
    float lifeTime = 1;                                // seconds until it fades
    engine::Ref<engine::SceneObject> objectTransform;  // the part that faces the camera
    float life_timer = 0;
};

class VFXTextEffect : public VFXFadingEffect {
public:
    VFXTextEffect();
};

/// Made of pictures. Once it is in its place, its parts begin to move.
class VFXSpritesEffect : public VFXFadingEffect {
public:
    VFXSpritesEffect();

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Enabled() override;
    void Update() override;

private:
    std::vector<std::unique_ptr<AnimationBase>> partsPositionAnimations;
};
