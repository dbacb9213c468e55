/*
 * Empties SDL's event queue once per call of Collect and passes what it finds on to Input::Feed,
 * translating scancodes, window points, finger fractions and pad buttons into the game's own keys
 * and pixels on the way. The sticks are read after the queue is empty, not taken from events. One
 * pad at most is open; event handling, stick reading and rumble share it and have to reckon with
 * there being none. Quit and minimised go back to the caller as News.
 */
#include "engine/app/device_input.h"

#include <SDL2/SDL.h>

#include "engine/base/enum_words.h"
#include "engine/drawing/window.h"
#include "engine/input/input.h"

namespace engine::DeviceInput {
namespace {

SDL_GameController* pad = nullptr;

Key key_of(SDL_Scancode code) {
    // Works by offset, so Key must list letters, digits 1 to 9 and F keys in SDL's order:
    // SDL_SCANCODE_C lies 2 after A and becomes Key::A + 2.
    const auto in_row = [code](SDL_Scancode first, SDL_Scancode last, Key key) {
        return code >= first && code <= last ? static_cast<Key>(static_cast<int>(key) + code - first)
                                             : Key::None;
    };
    for (const Key key :
         {in_row(SDL_SCANCODE_A, SDL_SCANCODE_Z, Key::A), in_row(SDL_SCANCODE_1, SDL_SCANCODE_9, Key::Digit1),
          in_row(SDL_SCANCODE_F1, SDL_SCANCODE_F12, Key::F1)})
        if (key != Key::None) return key;
    switch (code) {
        // SDL puts 0 after 9, so it falls outside the row from Digit1.
        case SDL_SCANCODE_0:
            return Key::Digit0;
        case SDL_SCANCODE_ESCAPE:
            return Key::Escape;
        case SDL_SCANCODE_RETURN:
        case SDL_SCANCODE_KP_ENTER:
            return Key::Enter;
        case SDL_SCANCODE_TAB:
            return Key::Tab;
        case SDL_SCANCODE_SPACE:
            return Key::Space;
        case SDL_SCANCODE_BACKSPACE:
            return Key::Backspace;
        case SDL_SCANCODE_DELETE:
            return Key::Delete;
        case SDL_SCANCODE_LEFT:
            return Key::Left;
        case SDL_SCANCODE_RIGHT:
            return Key::Right;
        case SDL_SCANCODE_UP:
            return Key::Up;
        case SDL_SCANCODE_DOWN:
            return Key::Down;
        case SDL_SCANCODE_LSHIFT:
            return Key::LeftShift;
        case SDL_SCANCODE_RSHIFT:
            return Key::RightShift;
        case SDL_SCANCODE_LCTRL:
            return Key::LeftControl;
        case SDL_SCANCODE_RCTRL:
            return Key::RightControl;
        case SDL_SCANCODE_LALT:
            return Key::LeftAlt;
        case SDL_SCANCODE_RALT:
            return Key::RightAlt;
        default:
            return Key::None;
    }
}

/// The window counts points from the upper left, the game pixels from the lower left.
Vec2 pixel_of(int x, int y) {
    int width = 1, height = 1;
    // A window of 640 by 360 points showing 1280 by 720 pixels turns the point 160, 90 into 320,
    // 540.
    SDL_GetWindowSize(Window::Handle(), &width, &height);
    const Vec2 size(Window::Size());
    return {static_cast<float>(x) * size.x / static_cast<float>(width),
            size.y - static_cast<float>(y) * size.y / static_cast<float>(height)};
}

/// The pad's own order, as PadButton has it but for the guide button between Back and Start.
PadButton pad_button_of(Uint8 button) {
    // Start is 6 in SDL and becomes 5. Guide is 5 itself and would be taken for Start, so callers
    // must keep it out.
    return static_cast<PadButton>(button > SDL_CONTROLLER_BUTTON_GUIDE ? button - 1 : button);
}

// SDL gives fingers as fractions of the window from its upper left, so y is turned round: 0.25,
// 0.25 in 1280 by 720 is pixel 320, 540.
Vec2 finger_pixel(const SDL_TouchFingerEvent& finger) {
    return Vec2(finger.x, 1 - finger.y) * Vec2(Window::Size());
}

/// Finger 0 is the mouse.
int touch_id(const SDL_TouchFingerEvent& finger) {
    return static_cast<int>(finger.fingerId % 1000) + 1;
}

void open_pad() {
    // Stops at the first pad that opens; while one is open, further pads are passed over.
    for (int i = 0; !pad && i < SDL_NumJoysticks(); ++i)
        if (SDL_IsGameController(i)) pad = SDL_GameControllerOpen(i);
    Input::Feed::PadConnected(pad);
}

Vec2 stick(SDL_GameControllerAxis x, SDL_GameControllerAxis y) {
    constexpr float dead_zone = 0.18f;
    const Vec2 raw(SDL_GameControllerGetAxis(pad, x), -SDL_GameControllerGetAxis(pad, y));
    const Vec2 tilt = glm::clamp(raw / 32767.0f, -1.0f, 1.0f);
    const float length = glm::length(tilt);
    // Also keeps a centred stick, of length 0, from the division below.
    if (length <= dead_zone) return {0, 0};
    // Rescales what lies beyond the dead zone so that movement starts from 0 and not with a jump:
    // a tilt of 0.59 gives 0.41 / 0.82 = 0.5. The limit of 1 is for the corners, where the length
    // can reach 1.41.
    return tilt / length * glm::min((length - dead_zone) / (1 - dead_zone), 1.0f);
}

void feed_event(const SDL_Event& event) {
    using enum TouchPhase;
    switch (event.type) {
        case SDL_KEYDOWN:
        case SDL_KEYUP: {
            const bool down = event.type == SDL_KEYDOWN;
            const Key key = key_of(event.key.keysym.scancode);
            if (event.key.repeat) break;
            if (down && key == Key::Enter && (event.key.keysym.mod & KMOD_ALT))
                Window::ToggleFullScreen();
            else if (key != Key::None)
                Input::Feed::KeyChanged(key, down);
            break;
        }
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP: {
            // SDL also reports touches as mouse events; the finger cases below handle them, and
            // they would count twice here.
            if (event.button.which == SDL_TOUCH_MOUSEID) break;
            const bool down = event.type == SDL_MOUSEBUTTONDOWN;
            if (event.button.button == SDL_BUTTON_LEFT)
                Input::Feed::TouchChanged(kMouseTouch, pixel_of(event.button.x, event.button.y),
                                          down ? Began : Ended);
            if (event.button.button == SDL_BUTTON_RIGHT) Input::Feed::SecondaryChanged(down);
            break;
        }
        case SDL_MOUSEMOTION: {
            if (event.motion.which == SDL_TOUCH_MOUSEID) break;
            const Vec2 pixel = pixel_of(event.motion.x, event.motion.y);
            // With the left button held, motion is a drag of the touch that began with the press.
            if (event.motion.state & SDL_BUTTON_LMASK)
                Input::Feed::TouchChanged(kMouseTouch, pixel, Moved);
            else
                Input::Feed::PointerMoved(pixel);
            break;
        }
        case SDL_MOUSEWHEEL:
            Input::Feed::WheelTurned(event.wheel.preciseY);
            break;
        case SDL_FINGERDOWN:
            Input::Feed::TouchChanged(touch_id(event.tfinger), finger_pixel(event.tfinger), Began);
            break;
        case SDL_FINGERMOTION:
            Input::Feed::TouchChanged(touch_id(event.tfinger), finger_pixel(event.tfinger), Moved);
            break;
        case SDL_FINGERUP:
            Input::Feed::TouchChanged(touch_id(event.tfinger), finger_pixel(event.tfinger), Ended);
            break;
        case SDL_CONTROLLERDEVICEADDED:
            // SDL sends this for pads that were plugged in before the start too, so no other
            // search is needed.
            open_pad();
            break;
        case SDL_CONTROLLERDEVICEREMOVED:
            if (pad && event.cdevice.which == SDL_JoystickInstanceID(SDL_GameControllerGetJoystick(pad))) {
                // Close comes first, as open_pad looks for nothing while a pad is set. Another pad
                // that is still plugged in takes over.
                Close();
                open_pad();
            }
            break;
        case SDL_CONTROLLERBUTTONDOWN:
        case SDL_CONTROLLERBUTTONUP:
            if (event.cbutton.button <= SDL_CONTROLLER_BUTTON_DPAD_RIGHT &&
                event.cbutton.button != SDL_CONTROLLER_BUTTON_GUIDE)
                Input::Feed::PadChanged(pad_button_of(event.cbutton.button),
                                        event.type == SDL_CONTROLLERBUTTONDOWN);
            break;
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) Input::Feed::Focus(false);
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) Input::Feed::Focus(true);
            break;
        default:
            break;
    }
}

}  // namespace

News Collect() {
    News news;
    if (!Window::IsOpen()) return news;
    if (!SDL_WasInit(SDL_INIT_GAMECONTROLLER)) {
        SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER);
        Input::SetRumbler([](float strength, float seconds) {
            const auto power = static_cast<Uint16>(strength * 65535);
            // Looks at the pad at the moment of the call, so one registration serves whatever pad
            // is open then.
            if (pad) SDL_GameControllerRumble(pad, power, power, static_cast<Uint32>(seconds * 1000));
        });
    }
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        if (event.type == SDL_QUIT) news.quit = true;
        feed_event(event);
    }
    if (pad)
        Input::Feed::SticksMoved(stick(SDL_CONTROLLER_AXIS_LEFTX, SDL_CONTROLLER_AXIS_LEFTY),
                                 stick(SDL_CONTROLLER_AXIS_RIGHTX, SDL_CONTROLLER_AXIS_RIGHTY));
    news.minimised = Window::IsMinimised();
    return news;
}

void Close() {
    if (pad) SDL_GameControllerClose(pad);
    pad = nullptr;
}

}  // namespace engine::DeviceInput
