#pragma once

#include <string>

#include "engine/templates/fields.h"

/// The keys and addresses that tie the game to the world outside. What has none stays switched off.
struct ServiceSettings {
    std::string analyticsKey, attributionKey;
    std::string validationServer;  // "https://host"
    std::string signingKey;        // shared with that server
    std::string storePage, socialPage;

    void Describe(engine::Fields& fields) {
        fields("analyticsKey", analyticsKey);
        fields("attributionKey", attributionKey);
        fields("validationServer", validationServer);
        fields("signingKey", signingKey);
        fields("storePage", storePage);
        fields("socialPage", socialPage);
    }
};
