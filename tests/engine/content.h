#pragma once

#include <gtest/gtest.h>

#include <fstream>
#include <mutex>
#include <string>
#include <vector>

#include "engine/assets/assets.h"
#include "engine/base/log.h"
#include "engine/scene/scene.h"
#include "engine/templates/component_list.h"
#include "engine/templates/template.h"
#include "temporary_folder.h"

namespace engine {

/// A data folder that a test fills with texts; it also keeps what was logged. What the test's scene still
/// holds ends with it.
///
///     TestContent content;
///     content.Write("Pieces/Chest.xml", "<Object name='Chest'/>");
///     SceneObject& chest = content.Place("<Object name='Chest'><BoxCollider size='1 1 1'/></Object>");
class TestContent {
public:
    TestContent() {
        Assets::SetFolder(folder.path.string());
        log::SetSink([this](log::Level, std::string_view line) {
            const std::lock_guard lock(mutex);
            lines.emplace_back(line);
        });
    }
    ~TestContent() {
        Scene::Reset();
        Assets::Reset();
        log::SetSink({});
    }

    void Write(const std::string& path, std::string_view text) const {
        std::filesystem::create_directories((folder.path / path).parent_path());
        std::ofstream(folder.path / path, std::ios::binary) << text;
    }

    /// An object from a text that is no file of its own.
    SceneObject& Place(std::string_view text, SceneObject* parent = nullptr) {
        const std::string address = "Text" + std::to_string(++texts);
        Write(address + ".xml", text);
        const auto read = Assets::LoadNow<Template>(address);
        if (!read) throw std::runtime_error("broken: " + std::string(text));
        return Instantiate(*read, parent);
    }

    /// What was logged since the last call.
    std::vector<std::string> TakeLog() {
        const std::lock_guard lock(mutex);
        return std::exchange(lines, {});
    }

private:
    TemporaryFolder folder;
    std::mutex mutex;
    std::vector<std::string> lines;
    int texts = 0;
};

}  // namespace engine
