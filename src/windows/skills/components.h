#pragma once

namespace engine {
class ComponentList;
}

/// Stats, skills and the training of masteries.
void AddSkillWindowComponents(engine::ComponentList& list);
