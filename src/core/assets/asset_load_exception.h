#pragma once

#include <exception>
#include <string>
#include <string_view>

/// Why a piece of content could not be loaded. The innermost loader throws it with the cause; each loader
/// around it adds one line of context and throws it on:
///     catch (AssetLoadException& error) { error.AddMessage("..."); throw; }
class AssetLoadException : public std::exception {
public:
    explicit AssetLoadException(std::string_view cause) { AddMessage(cause); }

    void AddMessage(std::string_view context) { lines.insert(0, std::string(context) + '\n'); }

    /// One line each, from the outermost context to the cause.
    const char* what() const noexcept override { return lines.c_str(); }

private:
    std::string lines;
};
