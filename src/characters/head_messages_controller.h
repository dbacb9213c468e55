#pragma once

#include <string_view>

#include "core/engine_types.h"

class CharacterBase;

/// Decides which short lines appear over a fighter's head. A handle is 0 for no line.
class CharacterHeadMessagesController {
public:
    explicit CharacterHeadMessagesController(CharacterBase& speaker) : character(speaker) {}
    virtual ~CharacterHeadMessagesController() = default;

    virtual void ShowMessage(std::string_view message, Color color, float duration) = 0;
    /// Each frame in which he lives and the game runs.
    virtual void Update() = 0;
    virtual void Clear() = 0;

protected:
    int show(std::string_view message, Color color, float duration) const;
    /// It fades out, and counts as shown until it has.
    static void hide(int handle);
    static bool is_shown(int handle);

    CharacterBase& character;
    int currentHandle = 0;
};

/// One line at a time: a new one only makes the last one go.
class SimpleHeadMessagesController : public CharacterHeadMessagesController {
public:
    using CharacterHeadMessagesController::CharacterHeadMessagesController;

    void ShowMessage(std::string_view message, Color color, float duration) override;
    void Update() override {}
    void Clear() override;
};
