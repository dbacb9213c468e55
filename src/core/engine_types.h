#pragma once

#include "engine/base/math.h"
#include "engine/base/xml.h"

/// The engine's plain values under their short names, since the whole game speaks of them.
using engine::Color;
using engine::Mat4;
using engine::Quat;
using engine::Vec2;
using engine::Vec2Int;
using engine::Vec3;
using engine::Vec4;
using engine::XmlNode;
