#pragma once

#include <utility>

#include "engine/content.h"

/// The smallest content with which the game starts: one document for each label.
struct SmallContent : engine::TestContent {
    SmallContent() {
        Write("System/Languages.xml",
              "<LocalizationInfo><Language name='eng'/><Language name='deu'/></LocalizationInfo>");
        Write("Localization/texts_eng.json", R"({"hello": "Hello"})");
        Write("StoresInfo/Document.xml",
              "<Stores><Store type='Ordinary'/><Store type='Blacksmith'/><Store type='BlacksmithTutorial'/>"
              "<Store type='OrdinaryTutorial'/></Stores>");
        constexpr std::pair<const char*, const char*> documents[] = {
            {"FaceInfo", "Faces"},
            {"HitInfo", "Hits"},
            {"InventoryLists", "InventoryLists"},
            {"ItemParameters", "ItemParameters"},
            {"BehaviourLists", "BehaviourLists"},
            {"Levels", "Levels"},
            {"LevelSchemes", "LevelSchemes"},
            {"LevelCells", "LevelCells"},
            {"QuestsInfo", "QuestsInfo"},
            {"Chests", "MagicChest"},
            {"GameInfo", "GameInfo"},
            {"CharacterInfo", "Characters"},
        };
        for (const auto& [label, root] : documents)
            Write(std::string(label) + "/Document.xml", "<" + std::string(root) + "/>");

        Write("TrainingInfo/Document.xml", "<TrainingInfo><TrainingRequirements type='any'/></TrainingInfo>");
        std::string masteries;
        for (const std::string type : {"survival", "armor", "shields", "swords", "axes", "maces", "hummers"})
            masteries += "<Mastery type='" + type + "'><TrainingInfo>any</TrainingInfo></Mastery>";
        Write("MasteryInfo/Document.xml", "<MasteryInfo>" + masteries + "</MasteryInfo>");
    }
};
