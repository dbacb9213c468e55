#include "engine/animation/components.h"

#include "engine/animation/animator.h"
#include "engine/templates/component_list.h"

namespace engine {

void AddAnimationComponents(ComponentList& list) {
    list.Add<Animator>();
}

}  // namespace engine
