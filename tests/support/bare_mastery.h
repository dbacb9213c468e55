#pragma once

#include "town/masteries/mastery_data.h"
#include "town/masteries/mastery_info.h"
#include "town/masteries/training_info.h"

/// A mastery of one level without effects and skills, for a skill that is tried by itself.
inline MasteryData BareMastery() {
    static const MasteryInfo info;
    static const TrainingInfo table;
    return {info, table};
}
