#pragma once

#include <cstddef>
#include <vector>

#include "engine/templates/template.h"
#include "gui/widgets/gui_parts.h"

namespace GUIParts {

/// Makes `container` show `count` lines and calls `fill(line, index)` for each. Missing lines are made from
/// the template and kept in `lines`; spare ones are switched off and wait for a longer list.
template <class Line, class Fill>
void FillContainer(engine::SceneObject* container, const engine::Asset<engine::Template>& line_template,
                   std::vector<engine::Ref<Line>>& lines, std::size_t count, Fill fill) {
    while (container && line_template && lines.size() < count)
        lines.emplace_back(engine::Instantiate(*line_template, container).template Find<Line>());
    for (std::size_t index = 0; index < lines.size(); ++index) {
        Line* const line = lines[index];
        SetActive(line, index < count);
        if (line && index < count) fill(*line, index);
    }
}

}  // namespace GUIParts
