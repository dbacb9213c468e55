#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/input/key_grab.h"
#include "engine/interface/control.h"
#include "engine/interface/text.h"
#include "platform/answers.h"

/// What the player sees of the stand-ins. These windows cover everything, work in any scene, outlive scene
/// changes, and hold the game's time and all keys meanwhile. An answer is cancelled when the player closes
/// the window, and failed when there is none to show.
namespace platform {

void AskWhetherToBuy(const Answers::Answer& answer);
void ShowRewardedAd(const Answers::Answer& answer);
void ShowInterstitial(const Answers::Answer& answer);

class TestWindow : public engine::Component {
public:
    void AnswerTo(Answers::Answer asker) { answer = std::move(asker); }

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Enabled() override;
    void Disabled() override;
    void Update() override;

private:
    /// Writing with its key; the template has it in English.
    struct Label {
        std::string key;
        engine::Ref<engine::Text> text;
        void Describe(engine::Fields& fields);
    };
    /// Enter agrees, Escape closes. Enter also closes one that asks nothing.
    void follow_keys();
    void end(Outcome outcome);

    engine::Ref<engine::Button> agreeButton, closeButton;
    engine::Ref<engine::Text> countdown, advice;
    std::vector<Label> labels;
    std::vector<std::string> advices;
    float seconds = 0;  // until it ends by itself; 0: never

    Answers::Answer answer;
    std::optional<engine::KeyGrab> keys;
    float alpha = 0;
};

}  // namespace platform
