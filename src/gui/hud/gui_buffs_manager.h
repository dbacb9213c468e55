#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "core/engine_types.h"
#include "engine/scene/component.h"
#include "rules/gui_buff_type.h"

class CharacterEffectData;
class GUIBuff;

/// The row of icons that shows what acts on the hero: one for each group of effects, the lasting ones first.
/// Without a HUD its static operations do nothing.
class GUIBuffsManager : public engine::Component {
public:
    static void AddEffect(const std::shared_ptr<CharacterEffectData>& effect);
    static void RemoveEffect(const std::shared_ptr<CharacterEffectData>& effect);

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Started() override;
    void Update() override;

private:
    struct ParameterBuffEffect {
        GUIBuffType BuffType = GUIBuffType::Unknown;
        engine::Ref<::GUIBuff> GUIBuff;

        void Describe(engine::Fields& fields);
    };

    static GUIBuff* icon_of(const CharacterEffectData& effect);
    void add_to_row(GUIBuff& icon, bool is_constant);
    void drop_empty_icons();
    void close_ranks();
    Vec3 place_of(std::size_t index) const;

    static inline engine::Ref<GUIBuffsManager> instance;

    Vec3 startPosition{24, -24, 0};
    float horizontalOffset = 46, verticalOffset = -38;
    std::int32_t numBuffsInLine = 5;
    std::vector<ParameterBuffEffect> buffLinks;

    std::vector<engine::Ref<GUIBuff>> active_buffs;  // in the order of the row
};
