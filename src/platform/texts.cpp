/*
 * Passes each look-up to one program-wide translator, or returns the given English while none is
 * set.
 */
#include "platform/texts.h"

namespace platform::Texts {
namespace {

Translator translate = nullptr;

}  // namespace

void SetTranslator(Translator translator) {
    translate = translator;
}

std::string Get(std::string_view key, std::string_view english) {
    return translate ? translate(key, english) : std::string(english);
}

}  // namespace platform::Texts
