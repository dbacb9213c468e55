#pragma once

#include "engine/physics/parts.h"

namespace engine {

/// Floors and walls are made of many boxes, and a body that slides over them catches on every edge. Where
/// the face goes on in a neighbour, this turns the contact into one with the flat face.
/// `standing` holds all that may be such a neighbour.
void SmoothSeam(btManifoldPoint& contact, const btCollisionObjectWrapper& a,
                const btCollisionObjectWrapper& b, const btDbvt& standing);

}  // namespace engine
