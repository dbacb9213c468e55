#pragma once

#include <string>
#include <string_view>

/// What the stand-ins' windows say, in the player's language once the program has one.
namespace platform::Texts {

/// Gives the text of a key, or `english` when there is none.
using Translator = std::string (*)(std::string_view key, std::string_view english);
void SetTranslator(Translator translator);  // null: English

std::string Get(std::string_view key, std::string_view english);

}  // namespace platform::Texts
