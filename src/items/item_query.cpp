#include "items/item_query.h"

#include <algorithm>
#include <stdexcept>

#include "core/math/game_random.h"
#include "core/texts/number_forms.h"
#include "core/texts/ranges.h"
#include "core/texts/words.h"
#include "core/texts/xml_extensions.h"
#include "engine/base/enum_words.h"
#include "engine/base/values.h"
#include "engine/base/xml_audit.h"
#include "items/item_info.h"

namespace {

/// By its word or by its number.
std::optional<ItemQuality> parse_quality(std::string_view text) {
    if (const auto quality = engine::ParseEnum<ItemQuality>(text)) return quality;
    const auto number = NumberForms::ParseInteger<int>(text);
    if (!number || *number < 0 || *number > static_cast<int>(ItemQuality::Epic)) return {};
    return static_cast<ItemQuality>(*number);
}

ItemQuality rand_quality(ItemQuality min, ItemQuality max) {
    return static_cast<ItemQuality>(GameRandom::Rand(static_cast<std::int32_t>(min),
                                                     static_cast<std::int32_t>(max) + 1, GameRandom::Main));
}

}  // namespace

bool ItemQualityRange::TryParse(std::string_view text, ItemQualityRange& range) {
    const auto bounds = SplitRange(text, "#q", ":,");
    if (!bounds) return false;
    const auto first = parse_quality((*bounds)[0]);
    const auto second = parse_quality((*bounds)[1]);
    if (!first || !second) return false;
    range = {std::min(*first, *second), std::max(*first, *second)};
    return true;
}

std::string ItemQualityRange::ToString() const {
    return "[" + std::string(engine::EnumText(MinQuality)) + "," + std::string(engine::EnumText(MaxQuality)) +
           "]";
}

ItemQuality ItemQualityRange::Rand() const {
    return rand_quality(MinQuality, MaxQuality);
}

ItemQuality ItemQualityRange::RandIntersect(const ItemQualityRange& other) const {
    if (!Intersects(other))
        throw std::invalid_argument("no common quality: " + ToString() + " and " + other.ToString());
    return rand_quality(std::max(MinQuality, other.MinQuality), std::min(MaxQuality, other.MaxQuality));
}

void ItemQuery::Load(const XmlNode& element) {
    using namespace XmlExtensions;
    Id = GetAttributeUShort(element, "id");
    SubType = ItemInfo::GetItemSubType(GetAttributeString(element, "subType"));
    const std::string qualities = GetAttributeString(element, "qualityRange");
    if (!qualities.empty() && !ItemQualityRange::TryParse(qualities, QualityRange))
        engine::XmlAudit::NoteUnreadable(element, qualities);
    Tags = ItemInfo::GetTags(GetAttributeString(element, "tags"));
    CheckMode = Words::Parse<TagsCheckMode>(GetAttributeString(element, "mode")).value_or(TagsCheckMode::All);
    Types = 0;
    const std::string types = GetAttributeString(element, "itemType");
    for (const std::string_view type : engine::SplitList(types)) Types |= GetTypeValue(type);
}

std::int32_t ItemQuery::GetTypeValue(std::string_view text) {
    return GetTypeValue(ItemInfo::GetItemType(text));
}

std::string ItemQuery::ToString() const {
    std::string text;
    if (Id != 0) text += "id: " + std::to_string(Id);
    if (HasTypes()) {
        std::string types;
        for (const auto& [word, value] : engine::EnumWords<ItemType>())
            if (ContainsType(static_cast<ItemType>(value)))
                types += (types.empty() ? "" : ",") + std::string(word);
        text += " types: " + types;
    }
    if (SubType != ItemSubType::None) text += " subType: " + std::string(engine::EnumText(SubType));
    text += " qualityRange: " + QualityRange.ToString();
    if (Tags != 0) text += " tags: " + std::to_string(Tags);
    return text;
}
