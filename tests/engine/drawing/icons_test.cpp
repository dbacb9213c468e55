/*
 * Gathers the address of each atlas picture that the XML files under "data" mention or define,
 * then loads them all as sprites. Collect walks one file's nodes and fills a map from address to
 * place, which the test reads to say where a broken name comes from. The path is relative, so the
 * test has to run in the directory that holds "data".
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <map>
#include <string>

#include "engine/assets/assets.h"
#include "engine/drawing/sprite.h"

namespace engine {
namespace {

/// Pictures inside atlases by address, with the place that names each first.
using Named = std::map<std::string, std::string>;

void Collect(const XmlNode& node, const std::string& file, Named& named) {
    const std::string place = file + ":" + std::to_string(node.line);
    const std::string *atlas = node.Attribute("atlas"), *icon = node.Attribute("icon");
    // The two attributes together make an address such as "UI/Icons[Sword]". An address already in
    // the map keeps its first place, as emplace doesn't overwrite.
    if (atlas && icon) named.emplace(*atlas + "[" + *icon + "]", place);
    for (const XmlAttribute& attribute : node.attributes)
        if (attribute.value.starts_with("UI/") && attribute.value.ends_with("]"))
            named.emplace(attribute.value, place);
    for (const XmlNode& child : node.children) Collect(child, file, named);
}

TEST(Icons, AllThatTheContentNamesAndAllInTheAtlasesAreDrawn) {
    Named named;
    for (const auto& entry : std::filesystem::recursive_directory_iterator("data")) {
        if (entry.path().extension() != ".xml") continue;
        // "data/UI/Icons.xml" becomes "UI/Icons".
        const std::string address = entry.path().lexically_relative("data").replace_extension().string();
        const auto root = Assets::LoadNow<XmlNode>(address);
        ASSERT_TRUE(root) << address;
        Collect(*root, entry.path().string(), named);
        if (root->name != "Atlas") continue;
        for (const XmlNode& node : root->children)
            if (const std::string* name = node.Attribute("name"))
                named.emplace(address + "[" + *name + "]", entry.path().string());
    }
    // Without any names the loop below would pass without checking anything.
    EXPECT_FALSE(named.empty());
    for (const auto& [picture, place] : named) {
        const auto sprite = Assets::LoadNow<Sprite>(picture);
        EXPECT_TRUE(sprite) << place << " names " << picture;
        if (sprite)
            sprite->texture->Pixels();  // nobody else looks at them here, and unseen they aren't painted
    }
    Assets::Reset();
}

}  // namespace
}  // namespace engine
