#include <benchmark/benchmark.h>

#include <string>

#include "core/texts/xml_extensions.h"

namespace {

/// A document of about 1 MB in the manner of the item lists.
std::string make_document() {
    std::string text = "<Items>\n";
    for (int id = 0; text.size() < 1'000'000; ++id)
        text += "  <Item id=\"" + std::to_string(id) +
                "\" name=\"item.sword\" price=\"1250\" weight=\"2.75\" levels=\"#ul:10,25\">\n"
                "    <Damage>#f:10.5,12.25</Damage>\n"
                "    <Position>0.5 1.25 -3</Position>\n"
                "    <Sellable>true</Sellable>\n"
                "  </Item>\n";
    return text + "</Items>\n";
}

void read_item(const XmlNode& item) {
    using namespace XmlExtensions;
    benchmark::DoNotOptimize(GetAttributeInt(item, "id"));
    benchmark::DoNotOptimize(GetAttributeString(item, "name"));
    benchmark::DoNotOptimize(GetAttributeUlong(item, "price"));
    benchmark::DoNotOptimize(GetAttributeFloat(item, "weight"));
    benchmark::DoNotOptimize(GetAttributeRangeUlong(item, "levels", {}));
    benchmark::DoNotOptimize(GetValueRangeFloat(*Find(item, "Damage"), {}));
    benchmark::DoNotOptimize(GetValueVector3(*Find(item, "Position"), {}));
    benchmark::DoNotOptimize(GetValueBool(*Find(item, "Sellable")));
}

void ReadXmlDocumentOf1MB(benchmark::State& state) {
    const std::string text = make_document();
    for (auto _ : state) {
        engine::XmlError error;
        const auto root = engine::ParseXml(text, error);
        for (const XmlNode& item : root->children) read_item(item);
    }
    state.SetBytesProcessed(state.iterations() * static_cast<std::int64_t>(text.size()));
}
BENCHMARK(ReadXmlDocumentOf1MB)->Unit(benchmark::kMillisecond);

}  // namespace
