#include <benchmark/benchmark.h>

#include <filesystem>
#include <fstream>

#include "engine/scene/scene.h"
#include "engine/scene/steps.h"
#include "engine/templates/component_list.h"
#include "engine/templates/template.h"

using namespace engine;

namespace {

enum class Look { Plain, Carved, Golden };

struct Part : Component {
    std::string title;
    Look look = Look::Plain;
    float speed = 1;
    int count = 0;
    Vec3 size{1};
    Color color;
    Ref<SceneObject> next;
    std::vector<int> ids;

    void Describe(Fields& fields) override {
        fields("title", title);
        fields("look", look);
        fields("speed", speed);
        fields("count", count);
        fields("size", size);
        fields("color", color);
        fields.Optional("next", next);
        fields("ids", ids);
    }
    void Created() override {}
    void Update() override {}
};

void AddParts(ComponentList& list) {
    list.Add<Part>();
}

/// 30 objects with 40 components, the size of a furnished room or a small window.
std::string FurnishedRoom() {
    const std::string part =
        "<Part title='chest.low' look='Carved' speed='1.5' count='12' size='1 0.7 0.6' color='#C08040'"
        " next='Last' ids='3, 4, 5'/>";
    std::string text = "<Object name='Room'>" + part;
    for (int i = 1; i < 29; ++i) {
        text += "<Object name='Thing" + std::to_string(i) + "' position='1 2 3' rotation='0 90 0'>" + part;
        if (i <= 10) text += part;
        text += "</Object>";
    }
    return text + "<Object name='Last'>" + part + "</Object></Object>";
}

void InstantiateTemplate(benchmark::State& state) {
    const auto folder = std::filesystem::temp_directory_path() / "measured_templates";
    std::filesystem::create_directories(folder);
    std::ofstream(folder / "Room.xml") << FurnishedRoom();
    Components::Register(AddParts);
    Assets::SetFolder(folder.string());
    const auto room = Assets::LoadNow<Template>("Room");
    for (auto _ : state) {
        SceneObject& made = Instantiate(*room);
        state.PauseTiming();
        made.Destroy();
        Stepper::Sweep();
        state.ResumeTiming();
    }
    state.counters["objects"] = static_cast<double>(room->Objects().size());
    Scene::Reset();
    Assets::Reset();
    std::filesystem::remove_all(folder);
}
BENCHMARK(InstantiateTemplate)->Unit(benchmark::kMicrosecond);

}  // namespace
