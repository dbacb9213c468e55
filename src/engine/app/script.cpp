/*
 * Parses a timed script and plays it as input. Parse goes through the text line by line, gives up
 * at the first bad line and sorts the steps by time; Play then moves an index through them and
 * feeds all that is due. The index, the finger's position and the quit flag live on between calls,
 * so each step is played once.
 */
#include "engine/app/script.h"

#include <algorithm>
#include <cctype>

#include "engine/base/values.h"

namespace engine {

bool Script::parse_step(std::string_view line, Step& step) {
    const auto words = SplitWords(line);
    // There is a first word because Parse skips empty lines before it comes here.
    const auto time = ParseNumber<double>(words[0]);
    if (!time || words.size() < 2) return false;
    std::string act(words[1]);
    // Scripts write acts small, the enum has them with a capital: down becomes Down.
    act[0] = static_cast<char>(std::toupper(act[0]));
    const auto known = ParseEnum<Act>(act);
    if (!known) return false;
    step.time = *time;
    step.act = *known;

    const auto number = [&](std::size_t i) { return ParseNumber<float>(words[i]); };
    switch (step.act) {
        case Act::Down:
        case Act::Up: {
            if (words.size() != 3) return false;
            const auto key = ParseEnum<Key>(words[2]);
            step.key = key.value_or(Key::None);
            return key.has_value();
        }
        case Act::Press:
        case Act::Move:
        case Act::Click:
            if (words.size() != 4 || !number(2) || !number(3)) return false;
            step.position = {*number(2), *number(3)};
            return true;
        case Act::Wheel:
            if (words.size() != 3 || !number(2)) return false;
            step.notches = *number(2);
            return true;
        case Act::Picture:
            step.file = words.back();
            return words.size() == 3;
        case Act::Lift:
        case Act::Quit:
            return words.size() == 2;
    }
    return false;
}

std::optional<Script> Script::Parse(std::string_view text, std::string& error) {
    Script script;
    for (int number = 1; !text.empty(); ++number) {
        const std::string_view line = text.substr(0, text.find('\n'));
        // Takes the line break along; the last line may have none, hence the limit.
        text.remove_prefix(std::min(text.size(), line.size() + 1));
        const auto words = SplitWords(line);
        // Skipped lines still count, so the number in an error is the line's place in the whole
        // text.
        if (words.empty() || words[0].starts_with('#')) continue;
        Step step;
        if (!parse_step(line, step)) {
            error = "line " + std::to_string(number) + ": " + std::string(line);
            return {};
        }
        script.steps.push_back(step);
    }
    // Play stops at the first step that isn't due, so the order matters. The sort is stable so
    // that a press and a lift at the same second stay as written.
    std::stable_sort(script.steps.begin(), script.steps.end(),
                     [](const Step& a, const Step& b) { return a.time < b.time; });
    return script;
}

bool Script::WillQuit() const {
    return std::ranges::find(steps, Act::Quit, &Step::act) != steps.end();
}

std::vector<std::string> Script::Play(double seconds) {
    using enum TouchPhase;
    std::vector<std::string> pictures;
    const auto touch = [&](TouchPhase phase) { Input::Feed::TouchChanged(kMouseTouch, finger, phase); };
    // After a slow frame several steps can be due; they are all played in this one call.
    for (; next < steps.size() && steps[next].time <= seconds; ++next) {
        const Step& step = steps[next];
        // Lift has no position of its own and ends the touch where the finger was last.
        if (step.act == Act::Press || step.act == Act::Move || step.act == Act::Click) finger = step.position;
        switch (step.act) {
            case Act::Down:
                Input::Feed::KeyChanged(step.key, true);
                break;
            case Act::Up:
                Input::Feed::KeyChanged(step.key, false);
                break;
            case Act::Press:
                touch(Began);
                break;
            case Act::Move:
                touch(Moved);
                break;
            case Act::Lift:
                touch(Ended);
                break;
            case Act::Click:
                touch(Began);
                touch(Ended);
                break;
            case Act::Wheel:
                Input::Feed::WheelTurned(step.notches);
                break;
            case Act::Picture:
                pictures.push_back(step.file);
                break;
            case Act::Quit:
                quit = true;
                break;
        }
    }
    return pictures;
}

}  // namespace engine
