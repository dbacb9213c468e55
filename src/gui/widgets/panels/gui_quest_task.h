#pragma once

#include "engine/interface/image.h"
#include "engine/interface/text.h"

class TaskBase;

/// One line of a quest. It gets its mark when the task is done.
class GUIQuestTask : public engine::Component {
public:
    void SetTask(TaskBase& task);
    void Describe(engine::Fields& fields) override;

private:
    engine::Ref<engine::Image> markIcon;
    engine::Ref<engine::Text> title;
};
