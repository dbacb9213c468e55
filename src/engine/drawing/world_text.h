#pragma once

#include <string>

#include "engine/drawing/quads.h"
#include "engine/interface/text_layout.h"
#include "engine/scene/scene_object.h"

namespace engine {

/// Writing that stands in the world, its middle at the object, and turns to every camera. Parts of it may be
/// coloured, as in the interface.
class WorldText : public Component, public QuadSource {
public:
    float height = 0.25f;  // metres of a line
    Color color;
    Color outlineColor{0, 0, 0, 1};
    float outlineWidth = 0.08f;  // parts of the height
    Asset<Font> font;            // without one nothing is seen

    const std::string& Content() const { return content; }
    void SetContent(std::string_view text);

    void Describe(Fields& fields) override;
    void Enabled() override { enlist(); }
    void Disabled() override { leave_list(); }

    const SceneObject* Place() const override { return &Object(); }
    const Texture* GetTexture() const override;
    bool IsText() const override { return true; }
    void AddTriangles(const Eye& eye, std::vector<QuadVertex>& triangles) const override;

private:
    std::string content;
    ColoredText parsed;
};

}  // namespace engine
