/*
 * Shows words beside a character's head, using a shared pool of messages that are taken, shown and
 * given back. Init loads the root and the template; Show takes a message and returns an id, by
 * which Hide and IsShown find it until it is released. A message first unfolds its squares and
 * then brings in the text; hiding runs the other way, text first. LateUpdate drives the animations
 * and the timer and places the message anew each frame, so that it follows both character and
 * camera.
 */
#include "gui/hud/gui_head_message.h"

#include <algorithm>
#include <cmath>
#include <deque>
#include <map>
#include <utility>

#include "characters/character_base.h"
#include "core/assets/assets_manager.h"
#include "core/math/directions.h"
#include "engine/interface/canvas.h"
#include "engine/interface/interface.h"
#include "engine/physics/shown_motion.h"
#include "engine/scene/clock.h"
#include "engine/templates/template.h"
#include "gui/cameras/game_camera.h"

namespace {

using Action = AnimationBase::AnimationAction;

/// All messages there are. It grows when more speak at once.
struct GUIHeadMessagesPool {
    static constexpr int kInitialSize = 10;

    bool IsInitialized() const { return root && message_template; }

    /// The two loads end in any order.
    void FillWhenLoaded() {
        // Each load calls this, but only the later one finds both root and template, so the pool
        // is filled once. If either fails, it stays empty and Take gives null.
        for (int i = 0; IsInitialized() && i < kInitialSize; ++i) free.emplace_back(create());
    }

    GUIHeadMessage* Take() {
        if (!IsInitialized()) return nullptr;
        // A message made here joins the free ones when it is released, so the pool keeps the size
        // it has grown to.
        if (free.empty()) return create();
        GUIHeadMessage* const message = free.front();
        free.pop_front();
        return message;
    }

    GUIHeadMessage* GetByHandle(std::int32_t id) const {
        const auto found = active_messages.find(id);
        return found == active_messages.end() ? nullptr : found->second.Get();
    }

    GUIHeadMessage* create() const {
        engine::SceneObject& made = Instantiate(*message_template, root);
        made.SetActive(false);
        return made.Find<GUIHeadMessage>();
    }

    bool is_requested = false;
    engine::Ref<engine::SceneObject> root;
    engine::Asset<engine::Template> message_template;
    std::deque<engine::Ref<GUIHeadMessage>> free;
    std::map<std::int32_t, engine::Ref<GUIHeadMessage>> active_messages;
    std::int32_t next_id = 1;
};
GUIHeadMessagesPool pool;

}  // namespace

void GUIHeadMessage::Init() {
    // The flag is set on the first call, before anything has loaded, so further calls can't start
    // the loads twice. Reset clears it, and Init can then load again.
    if (std::exchange(pool.is_requested, true)) return;
    AssetsManager::InstantiateAsync("GUI/HeadMessagesRoot", [](LoadResult, engine::SceneObject* root) {
        if (!root) return;
        root->SetName("GUIHeadMessagesRoot");
        root->Survive();
        pool.root = root;
        pool.FillWhenLoaded();
    });
    AssetsManager::LoadAsync<engine::Template>("GUI/HeadMessage", [](LoadResult, const auto& loaded) {
        pool.message_template = loaded;
        pool.FillWhenLoaded();
    });
}

void GUIHeadMessage::Reset() {
    pool = {};
}

std::int32_t GUIHeadMessage::Show(CharacterBase& character, std::string_view words, Color color,
                                  float seconds) {
    GUIHeadMessage* const message = pool.Take();
    // Ids count from 1, so 0 can tell the caller that nothing is shown.
    if (!message) return 0;
    message->id = pool.next_id++;
    pool.active_messages[message->id] = message;
    message->show(character, words, color, seconds);
    return message->id;
}

void GUIHeadMessage::Hide(std::int32_t message_id) {
    // An id whose message has been released finds nothing, so hiding late does no harm to the
    // message's next user.
    if (GUIHeadMessage* const message = pool.GetByHandle(message_id)) message->begin_hiding();
}

bool GUIHeadMessage::IsShown(GUIHeadMessageHandle handle) {
    // Still true while the message is fading and folding, as its entry goes only in release.
    return pool.GetByHandle(handle.id);
}

void GUIHeadMessage::SquareAnimation::Describe(engine::Fields& fields) {
    fields("imageAlphaAnimation", imageAlphaAnimation);
    fields("positionAnimation", positionAnimation);
    fields("targetOffset", targetOffset);
    fields("squareRectTransform", squareRectTransform);
}

void GUIHeadMessage::Describe(engine::Fields& fields) {
    fields("text", text);
    fields("heightOffsets", heightOffsets);
    fields("widthOffsets", widthOffsets);
    fields("defaultCameraAngle", defaultCameraAngle);
    fields("topCameraAngle", topCameraAngle);
    fields("keepClear", keepClear);
    fields("textShowAnimation", textShowAnimation);
    fields("squaresShowAnimations", squaresShowAnimations);
}

void GUIHeadMessage::Created() {
    // The first square's transform is read below and each one is handed to its animation, so
    // squares without one have to go first.
    std::erase_if(squaresShowAnimations,
                  [](const SquareAnimation& square) { return !square.squareRectTransform; });
    textShowAnimation.EventAction().Connect(connections, [this](Action action) {
        // The text's animation also ends after playing in, and then the squares must stay open.
        if (action == Action::Ended && is_hiding) fold_squares();
    });
    if (squaresShowAnimations.empty()) return;
    const Vec3 start = squaresShowAnimations.front().squareRectTransform->LocalPosition();
    for (const SquareAnimation& square : squaresShowAnimations) {
        square.positionAnimation->SetTransform(square.squareRectTransform);
        square.positionAnimation->SetUseLocalPosition(true);
        // All squares start where the first one lies, and each moves out by its own offset.
        square.positionAnimation->SetValues(start, start + square.targetOffset);
    }
    // The last square in the list starts the text and sets the timer back. With 2 seconds asked
    // for and half a second of unfolding, hiding begins after about 2.5 seconds. If hiding has
    // begun meanwhile, the text must not come in any more.
    squaresShowAnimations.back().positionAnimation->EventAction().Connect(connections, [this](Action action) {
        if (action != Action::Ended || is_hiding) return;
        textShowAnimation.Play();
        show_timer = 0;
    });
}

void GUIHeadMessage::LateUpdate() {
    textShowAnimation.Update();
    for (const SquareAnimation& square : squaresShowAnimations) {
        square.imageAlphaAnimation->Update();
        square.positionAnimation->Update();
    }
    place();
    if (!is_hiding) {
        show_timer += engine::Clock::Delta();
        if (show_timer >= duration) begin_hiding();
    } else if (!textShowAnimation.IsPlaying() &&
               std::ranges::none_of(squaresShowAnimations, &SquareAnimation::IsPlaying)) {
        // The squares start to fold only when the text has ended, so both have to be at rest
        // before the message goes back to the pool.
        release();
    }
}

void GUIHeadMessage::show(CharacterBase& character, std::string_view words, Color color, float seconds) {
    Object().SetActive(true);
    target = character;
    target_height = character.Height();
    duration = seconds;
    show_timer = 0;
    if (text) {
        text->SetContent(words);
        text->SetColor(color);
    }
    const engine::Camera* const camera = GameCamera::GetCurrentCamera();
    // A character facing the right of the screen gets the message on his left, behind him. Without
    // a camera it stands on his right. This is a first choice, which find_room may change for lack
    // of space.
    stand(camera && glm::dot(character.CurrentDirection(), camera->Object().Right()) > 0);
    // Keeps the text at its start until the squares have unfolded, as a reused message may have
    // any state left over.
    textShowAnimation.ToStartValue();
    for (const SquareAnimation& square : squaresShowAnimations) {
        square.imageAlphaAnimation->Play(0);
        square.positionAnimation->Play(0);
    }
    place();
}

void GUIHeadMessage::begin_hiding() {
    is_hiding = true;
    textShowAnimation.PlayReverse();
}

void GUIHeadMessage::fold_squares() {
    for (const SquareAnimation& square : squaresShowAnimations) {
        square.imageAlphaAnimation->PlayReverse();
        square.positionAnimation->PlayReverse();
    }
}

void GUIHeadMessage::release() {
    // From here the old id finds nothing, though this same object will serve later calls under new
    // ids.
    pool.active_messages.erase(std::exchange(id, 0));
    pool.free.emplace_back(this);
    target = nullptr;
    is_hiding = false;
    Object().SetActive(false);
}

void GUIHeadMessage::stand(bool left_of_him) {
    flip_x = left_of_him;
    // Mirrored twice, the text reads as usual.
    const Vec3 mirror{flip_x ? -1 : 1, 1, 1};
    Object().SetLocalScale(mirror);
    if (!text) return;
    text->SetAlign(flip_x ? engine::At::BottomRight : engine::At::BottomLeft);
    text->Object().SetLocalScale(mirror);
}

// Changes sides only when exactly one side has room; if both or neither do, the message stays
// where it stands, which spares it needless flips. With scale 1, 20 kept clear on both sides and a
// screen 800 wide, a head at 750, an offset of 30 and a text of 100 reach 130: the left ends at
// 620 and fits, the right at 880 doesn't, so it stands left and the result is 720.
float GUIHeadMessage::find_room(float head, float offset, float scale) {
    const float left = scale * keepClear.x;
    const float right = engine::Interface::ScreenSize().x - scale * keepClear.y;
    float reach = offset;
    if (text) reach += scale * text->PreferredSize(engine::Rectangle::For(text->Object()).Size().x).x;
    const bool fits_left = head - reach >= left, fits_right = head + reach <= right;
    if (fits_left != fits_right) stand(fits_left);
    return std::clamp(head + (flip_x ? -offset : offset), left, right);
}

void GUIHeadMessage::place() {
    const engine::Camera* const camera = GameCamera::GetCurrentCamera();
    if (!camera || !target) return;
    const float angle = UtilsMath::Angle(camera->Object().Forward(), engine::kForward);
    // Goes from 0 at the default camera angle to 1 at the top one, and blends the offsets from Min
    // to Max. With angles of 30 and 80, a camera at 55 gives 0.5. Equal angles would divide by
    // zero, so they count as 0.
    const float steepness =
        topCameraAngle == defaultCameraAngle
            ? 0
            : std::clamp((angle - defaultCameraAngle) / (topCameraAngle - defaultCameraAngle), 0.0f, 1.0f);
    const auto* const canvas = Object().FindAbove<engine::Canvas>();
    // The offsets are scaled with the canvas because the head's place and the final position are
    // in pixels.
    const float scale = canvas ? canvas->ScaleFactor() : 1;
    const float aside = std::lerp(widthOffsets.Min, widthOffsets.Max, steepness) * scale;
    const float above = std::lerp(heightOffsets.Min, heightOffsets.Max, steepness) * scale;
    const Vec3 head =
        camera->WorldToPixel(engine::ShownMotion::PositionOf(target->Object()) + engine::kUp * target_height);
    Object().SetPosition({find_room(head.x, aside, scale), head.y + above, 0});
}
