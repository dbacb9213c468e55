#include "core/save/binary_unit.h"

#include <string>
#include <utility>

#include "core/files/game_log.h"
#include "core/save/binary_data.h"

namespace {

/// Real saves nest about five deep; a damaged one could otherwise overflow the stack.
constexpr int kMaxDepth = 64;

bool fail(const std::string& reason) {
    GameLog::Error("BinaryUnit::Load: " + reason);
    return false;
}

}  // namespace

BinaryUnit::BinaryUnit(BinaryUnitType type) : version(BinaryData::Version), unit_type(type) {}

BinaryUnit::BinaryUnit(const BinaryUnit& source, BinaryUnitType type)
    : version(source.version),
      unit_type(type == BinaryUnitType::Unknown ? source.unit_type : type),
      unit_stream(source.unit_stream.GetBytes()) {
    for (const auto& child : source.children) children.push_back(std::make_unique<BinaryUnit>(*child));
}

BinaryUnit* BinaryUnit::FindChildUnit(BinaryUnitType type) {
    for (const auto& child : children) {
        if (child->unit_type == type) return child.get();
    }
    return nullptr;
}

BinaryUnit& BinaryUnit::CreateChildUnit(BinaryUnitType type) {
    return AddChildUnit(BinaryUnit(type));
}

BinaryUnit& BinaryUnit::AddChildUnit(BinaryUnit unit) {
    return *children.emplace_back(std::make_unique<BinaryUnit>(std::move(unit)));
}

void BinaryUnit::RemoveChild(int index) {
    children.erase(children.begin() + index);
}

void BinaryUnit::RemoveChilds(BinaryUnitType type) {
    std::erase_if(children, [type](const auto& child) { return child->unit_type == type; });
}

void BinaryUnit::Clear() {
    unit_stream.Clear();
    children.clear();
}

void BinaryUnit::Save(DataStream& stream) const {
    stream.WriteInt32(static_cast<std::int32_t>(unit_type));
    stream.WriteInt32(unit_stream.Length());
    stream.Write(unit_stream, 0);
    stream.WriteInt32(NumChildren());
    for (const auto& child : children) child->Save(stream);
}

bool BinaryUnit::Load(DataStream& stream, int format_version) {
    return load(stream, format_version, 1);
}

bool BinaryUnit::load(DataStream& stream, int format_version, int depth) {
    version = format_version;
    unit_type = BinaryUnitType::Unknown;
    std::int32_t type;
    if (!stream.ReadInt32(type)) return fail("can't read unit type");
    if (type > 0 && type <= static_cast<int>(BinaryUnitType::ExecutionerBossRoom)) {
        unit_type = static_cast<BinaryUnitType>(type);
    } else {
        fail("unknown unit type " + std::to_string(type));
    }

    std::int32_t length;
    if (!stream.ReadInt32(length) || length < 0 || length > stream.Length() - stream.Carret())
        return fail("can't read unit length");
    unit_stream = DataStream(stream, length);

    std::int32_t count;
    if (!stream.ReadInt32(count) || (count > 0 && depth == kMaxDepth))
        return fail("can't read children count");
    for (int i = 0; i < count; ++i) {
        BinaryUnit child;
        if (!child.load(stream, format_version, depth + 1)) return false;
        AddChildUnit(std::move(child));
    }
    return true;
}
