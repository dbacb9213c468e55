#pragma once

#include "core/animations/curved_color_animation.h"
#include "core/animations/value_animations.h"
#include "engine/interface/image.h"

/// Fades a picture of the interface and keeps its colour.
class ImageAlphaAnimation : public EasingFloatAnimationBase {
public:
    void SetImage(engine::Image* value) { image = value; }

    void Describe(engine::Fields& fields) override;

protected:
    void set_value(float value) override;

private:
    engine::Ref<engine::Image> image;
};

/// The same for a picture that shows a camera's texture.
class RawImageAlphaAnimation : public ImageAlphaAnimation {};

/// Fills or empties a bar or a pie.
class ImageFillAnimation : public EasingFloatAnimationBase {
public:
    void Describe(engine::Fields& fields) override;

protected:
    void set_value(float value) override;

private:
    engine::Ref<engine::Image> image;
};

/// Tints a picture.
class ImageColorAnimation : public CurvedColorAnimationBase {
public:
    void Describe(engine::Fields& fields) override;

protected:
    void set_value(float value) override;

private:
    engine::Ref<engine::Image> image;
};
