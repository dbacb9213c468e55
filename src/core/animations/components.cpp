#include "core/animations/components.h"

#include "core/animations/alpha_animations.h"
#include "core/animations/anchored_position_animation.h"
#include "core/animations/easing_color_animation.h"
#include "core/animations/fade_canvas_group_animation.h"
#include "core/animations/image_animations.h"
#include "core/animations/position_animation.h"
#include "core/animations/rect_mask_2d_circle_animation.h"
#include "core/animations/ulong_numbers_animation.h"
#include "engine/templates/component_list.h"

void AddValueAnimations(engine::ComponentList& list) {
    list.Add<RectMask2DCircleAnimation>();
    list.AddKinds<EasingValueAnimation, SwitchAnimation, WaitAnimation, UlongNumbersAnimation>();
    list.AddKinds<ScaleAnimation, PositionAnimation, AnchoredPositionAnimation, ImageFillAnimation>();
    list.AddKinds<FadeCanvasGroupAnimation, ImageAlphaAnimation, RawImageAlphaAnimation, TextAlphaAnimation,
                  SpriteRenderersAlphaAnimation>();
    list.AddKinds<ColorCurvedAnimation, ImageColorAnimation, MaterialsColorCurvedAnimation,
                  EasingMaterialColorAnimation>();
}
