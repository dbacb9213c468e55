#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "core/animations/alpha_animations.h"
#include "core/animations/image_animations.h"
#include "core/animations/position_animation.h"
#include "core/texts/ranges.h"
#include "engine/interface/text.h"

class CharacterBase;

/// What a fighter thinks, behind his head: a trail of squares comes out of it, then the text fades in, and
/// after a while both go back. Where it would cover the HUD, it stands before him. The messages outlive the
/// scenes and are used again.
class GUIHeadMessage : public engine::Component {
public:
    /// Names one showing of a message.
    struct GUIHeadMessageHandle {
        std::int32_t id = 0;

        std::int32_t ID() const { return id; }
        bool IsValid() const { return id > 0; }
        bool IsShown() const { return GUIHeadMessage::IsShown(*this); }
        void Reset() { id = 0; }
    };

    /// Prepares as many as are seen at once.
    static void Init();
    static void Reset();

    /// Gives the id of its handle; 0 while the messages aren't loaded. The seconds are those of the game.
    static std::int32_t Show(CharacterBase& character, std::string_view text, Color color, float duration);
    static void Hide(std::int32_t id);
    static bool IsShown(GUIHeadMessageHandle handle);

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void LateUpdate() override;

private:
    struct SquareAnimation {
        std::unique_ptr<ImageAlphaAnimation> imageAlphaAnimation = std::make_unique<ImageAlphaAnimation>();
        std::unique_ptr<PositionAnimation> positionAnimation = std::make_unique<PositionAnimation>();
        Vec3 targetOffset{0};  // from the first square
        engine::Ref<engine::SceneObject> squareRectTransform;

        bool IsPlaying() const { return imageAlphaAnimation->IsPlaying() || positionAnimation->IsPlaying(); }
        void Describe(engine::Fields& fields);
    };

    void show(CharacterBase& character, std::string_view words, Color color, float seconds);
    void begin_hiding();
    void fold_squares();
    void release();
    void stand(bool left_of_him);
    /// Gives the text's place, and changes sides when only the other one has room. All in pixels, `scale` to
    /// a unit.
    float find_room(float head, float offset, float scale);
    void place();

    engine::Ref<engine::Text> text;
    // From the head to the text, for the flattest and for the steepest camera.
    RangeFloat heightOffsets{200, 250}, widthOffsets{300, 300};
    float defaultCameraAngle = 60, topCameraAngle = 85;
    Vec2 keepClear{0, 0};  // what the HUD takes of the screen's width, left and right
    TextAlphaAnimation textShowAnimation;
    std::vector<SquareAnimation> squaresShowAnimations;  // from the head outwards

    std::int32_t id = 0;  // 0 while it is free
    engine::Ref<CharacterBase> target;
    float target_height = 0;
    bool is_hiding = false;
    bool flip_x = false;  // it stands left of him
    float duration = 0, show_timer = 0;
};
