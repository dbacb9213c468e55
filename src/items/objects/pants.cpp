/*
 * Switches trousers between their two shapes. Each call sets both parts to opposite states, so the
 * earlier state doesn't matter, and a part that isn't set is skipped.
 */
#include "items/objects/pants.h"

void Pants::SetBootsType(bool high) {
    if (highBootsObject) highBootsObject->SetActive(high);
    if (lowBootsObject) lowBootsObject->SetActive(!high);
}

void Pants::Describe(engine::Fields& fields) {
    Clothes::Describe(fields);
    fields("highBootsObject", highBootsObject);
    fields("lowBootsObject", lowBootsObject);
    fields("highBootsBonesHelper", highBootsBonesHelper);
    fields("lowBootsBonesHelper", lowBootsBonesHelper);
}
