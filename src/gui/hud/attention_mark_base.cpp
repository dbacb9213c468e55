#include "gui/hud/attention_mark_base.h"

#include <map>

#include "core/files/game_log.h"
#include "engine/templates/fields.h"

namespace {

std::map<std::string, engine::Ref<AttentionMarkBase>, std::less<>> marks;

AttentionMarkBase* find(std::string_view key) {
    const auto found = marks.find(key);
    return found == marks.end() ? nullptr : found->second.Get();
}

}  // namespace

void AttentionMarkBase::SetMarkActive(std::string_view mark_key, bool active) {
    if (AttentionMarkBase* const mark = find(mark_key)) return mark->SetActive(active);
    if (active)
        GameLog::Warning("AttentionMarkBase::SetMarkActive: can't find mark with key: " +
                         std::string(mark_key));
}

AttentionMarkBase* AttentionMarkBase::GetMark(std::string_view mark_key) {
    AttentionMarkBase* const mark = find(mark_key);
    if (!mark)
        GameLog::Warning("AttentionMarkBase::GetMark: can't find mark with key: " + std::string(mark_key));
    return mark;
}

void AttentionMarkBase::Describe(engine::Fields& fields) {
    fields("key", key);
    fields("animationObject", animationObject);
}

void AttentionMarkBase::Destroyed() {
    marks.erase(key);
}

bool AttentionMarkBase::enlist() {
    if (find(key)) return false;
    marks[key] = this;
    return true;
}

std::string AttentionMarkBase::parent_name() const {
    return Object().Parent() ? Object().Parent()->Name() : "";
}

void WorldAttentionMark::SetActive(bool active) {
    AttentionMarkBase::SetActive(active);
    if (animationObject) animationObject->SetActive(active);
}

void WorldAttentionMark::Created() {
    if (key.empty())
        return GameLog::Warning("WorldAttentionMark::Created:mark should have key! Parent: " + parent_name());
    if (!enlist())
        return GameLog::Warning("WorldAttentionMark::Created: dublicate key " + key +
                                ". Parent: " + parent_name());
    SetActive(false);
}
