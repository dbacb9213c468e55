#include "support/enemies.h"

#include <optional>
#include <stdexcept>

#include "ai/ai_manager.h"
#include "core/assets/xml_document.h"
#include "core/documents.h"
#include "support/started_game.h"

AICharacter& AddEnemy(std::uint16_t info_id, Vec3 position) {
    std::optional<AIBase*> arrived;
    AIManager::CreateCharacterAsync(info_id, AIManager::GenerateId(), 1, nullptr, nullptr,
                                    [&](LoadResult, AIBase* ai) {
                                        arrived = ai;
                                        if (ai) ai->Teleport(position, -engine::kForward, true);
                                    });
    StartedGame::RunUntil([&] { return arrived.has_value(); }, 1);
    if (!arrived.value_or(nullptr)) throw std::runtime_error("no enemy " + std::to_string(info_id));
    return dynamic_cast<AICharacter&>(**arrived);
}

void DefineTree(std::string_view address, const std::string& content) {
    auto document = std::make_shared<XmlDocument>();
    document->root = engine::ParseXml("<BehaviorTree>" + content + "</BehaviorTree>", document->error);
    AssetsManager::detail::AddToCache(typeid(XmlDocument), address, document);
}

std::uint16_t DefineEnemy(const std::string& behaviors, const std::string& type, const std::string& address) {
    static std::uint16_t id = 9000;
    AIManager::LoadCharactersInfo(ParseDocument(
        "<Characters><Character id='" + std::to_string(++id) + "' type='" + type + "' address='" + address +
        "'><Info><LevelSettings>beast</LevelSettings><SignalSettings>default</SignalSettings></"
        "Info><Behaviors>" +
        behaviors + "</Behaviors></Character></Characters>"));
    return id;
}
