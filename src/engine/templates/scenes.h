#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/assets/assets.h"
#include "events/event.h"

/// Changes between scenes. A scene is a text like a template, with the root element `Scene` and any number of
/// objects; `data/SceneList.xml` gives scenes their numbers and names. What is asked for happens at the end
/// of a frame, as soon as the text and all it names are loaded.
///
///     SceneLoad load = Scenes::Load(2);
///     ...
///     if (load.Status() == LoadStatus::Done) ...
namespace engine {

struct SceneInfo {
    int index = -1;  // -1 for a scene without a number
    std::string name;
    std::string address;
};

/// Follows one scene change. Done means that the new objects have had their Created steps.
class SceneLoad {
public:
    SceneLoad() = default;
    explicit SceneLoad(std::shared_ptr<const LoadStatus> shared) : status(std::move(shared)) {}
    LoadStatus Status() const { return status ? *status : LoadStatus::Failed; }

private:
    std::shared_ptr<const LoadStatus> status;
};

namespace Scenes {

/// Forgets the list, what was asked for, and the current scene's name.
void Reset();

/// The old scene goes completely before anything of the new one is created; only surviving objects stay.
SceneLoad Load(int index);
SceneLoad Load(std::string_view name);  // or its address
/// Adds a scene to what is there.
SceneLoad Add(int index);
SceneLoad Add(std::string_view name);

/// The scene that was loaded last; an added one doesn't count.
const SceneInfo& Current();

/// After the Created steps of a loaded or added scene and before its Started steps.
GameEvent::Event<SceneInfo>& Loaded();

/// Called by the frame only.
void Change();

}  // namespace Scenes
}  // namespace engine
