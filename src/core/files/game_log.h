#pragma once

#include <string_view>

#include "platform/device.h"

/// The log of this run, an HTML file beside the save game. Every line is on disk when the call returns; a
/// line that can't be written is lost in silence. Nothing is logged before `FileSystem::Init`. Any thread may
/// log.
///
/// Lines begin with the class and the operation: "AIBase::SetBehavior: can't set behaviour ".
namespace GameLog {

void Reset();

void Message(std::string_view text);
void Warning(std::string_view text);
void Error(std::string_view text);

/// For the head of the log, so before `FileSystem::Init`.
void SetDevice(platform::DeviceInfo device);

/// From here on the engine's lines land in this log.
void TakeEngineLines();

}  // namespace GameLog
