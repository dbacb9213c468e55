/*
 * Queues requested scene changes and carries them out in the order of the requests. A request
 * finds its entry in the scene list, starts loading the scene's text and hands back a SceneLoad
 * that shares its status with the queued change; Change later makes the finished changes and
 * writes that status. Everything works on one State for the whole program, which Reset replaces as
 * a unit.
 */
#include "engine/templates/scenes.h"

#include <deque>
#include <optional>

#include "engine/base/log.h"
#include "engine/scene/steps.h"
#include "engine/templates/template_instance.h"

namespace engine::Scenes {
namespace {

struct SceneEntry : SceneInfo {
    void Describe(Fields& fields) {
        fields("index", index);
        fields("name", name);
        fields("address", address);
    }
};

struct SceneList {
    std::vector<SceneEntry> scenes;
    void Describe(Fields& fields) { fields.Each("Scene", scenes); }
};

struct SceneChange {
    SceneInfo scene;
    bool replaces;
    AssetLoad<SceneTemplate> text;
    std::shared_ptr<LoadStatus> status;
};

struct State {
    Asset<SceneList> list;
    std::deque<SceneChange> changes;  // in the order in which they were asked for
    SceneInfo current;
    GameEvent::EventInvoker<SceneInfo> loaded;
};
std::optional<State> state{std::in_place};

template <class Fits>
SceneLoad request(bool replaces, const std::string& wanted, Fits fits) {
    // The first request loads the list, which then stays until Reset; while it is empty, each
    // request tries again.
    if (!state->list) state->list = Assets::LoadNow<SceneList>("SceneList");
    if (state->list) {
        for (const SceneInfo& scene : state->list->scenes) {
            if (!fits(scene)) continue;
            const auto status = std::make_shared<LoadStatus>(LoadStatus::Running);
            state->changes.push_back({scene, replaces, Assets::Load<SceneTemplate>(scene.address), status});
            return SceneLoad(status);
        }
    }
    std::string known;
    if (state->list)
        for (const SceneInfo& scene : state->list->scenes)
            if (!scene.name.empty()) known += (known.empty() ? "" : ", ") + scene.name;
    log::Error("there is no scene " + wanted + "; those with a name: " + known);
    return {};
}

SceneLoad request(bool replaces, int index) {
    // Since -1 marks a scene without a number, Load(-1) would fit the first of those if negative
    // numbers weren't ruled out here.
    return request(replaces, std::to_string(index),
                   [&](const SceneInfo& scene) { return index >= 0 && scene.index == index; });
}

SceneLoad request(bool replaces, std::string_view name) {
    return request(replaces, "'" + std::string(name) + "'", [&](const SceneInfo& scene) {
        return !name.empty() && (scene.name == name || scene.address == name);
    });
}

void make(const SceneChange& change) {
    if (change.replaces) {
        // The old scene is cleared and current set before Open, so whatever runs in Open or as a
        // handler of Loaded already sees the new scene in Current.
        Stepper::ClearScene(false);
        state->current = change.scene;
    }
    TemplateInstance(*change.text.Get(), nullptr).Open();
    log::Guarded("after loading " + change.scene.address, [&] { state->loaded.Run(change.scene); });
}

}  // namespace

void Reset() {
    state.emplace();
}

SceneLoad Load(int index) {
    return request(true, index);
}
SceneLoad Load(std::string_view name) {
    return request(true, name);
}
SceneLoad Add(int index) {
    return request(false, index);
}
SceneLoad Add(std::string_view name) {
    return request(false, name);
}

const SceneInfo& Current() {
    return state->current;
}

GameEvent::Event<SceneInfo>& Loaded() {
    return state->loaded;
}

void Change() {
    bool changed = false;
    // Only the front is tested, which keeps the order: if A is still Running and B behind it is
    // Done, both wait, and once A has finished, one call handles A and then B.
    while (!state->changes.empty() && state->changes.front().text.Status() != LoadStatus::Running) {
        const SceneChange change = std::move(state->changes.front());
        state->changes.pop_front();
        const bool loaded = change.text.Status() == LoadStatus::Done;
        if (loaded) make(change);
        *change.status = loaded ? LoadStatus::Done : LoadStatus::Failed;
        changed |= loaded;
    }
    // A failed change leaves the present scene alone and so doesn't count here.
    if (changed) Assets::ReleaseUnused();
}

}  // namespace engine::Scenes
