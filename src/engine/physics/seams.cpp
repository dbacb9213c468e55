/*
 * Replaces a capsule's contact with the edge of a standing box by one with the box's flat face,
 * provided another standing shape carries on behind that edge. SmoothSeam picks the face the
 * normal leans towards, is_in_neighbour probes the tree just past the edge, and after a find the
 * contact is rewritten. On every early return it stays as Bullet made it.
 */
#include "engine/physics/seams.h"

#include "engine/physics/shape_tests.h"

namespace engine {
namespace {

// Where the neighbour is looked for: past the rounding of the edge, and just below the face.
constexpr float kBeyondEdge = 0.06f, kBelowFace = 0.02f;

struct AnyHolds final : btDbvt::ICollide {
    btSphereShape probe{0.005f};
    btTransform place = btTransform::getIdentity();
    const btCollisionShape* except = nullptr;
    bool found = false;

    void Process(const btDbvtNode* leaf) override {
        const auto& part = *static_cast<const ColliderPart*>(leaf->data);
        // The tree walk can't be stopped, so leaves after the first find are skipped. Parts of
        // bodies and query-only parts are in the tree too, but don't count as neighbours.
        if (found || !part.standing || part.shape.get() == except) return;
        found = Overlap(probe, place, *part.shape, part.place);
    }
};

bool is_in_neighbour(const btVector3& point, const btCollisionShape& box, const btDbvt& standing) {
    AnyHolds any;
    any.place.setOrigin(point);
    any.except = &box;
    standing.collideTV(standing.m_root, btDbvtVolume::FromCR(point, any.probe.getRadius()), any);
    return any.found;
}

}  // namespace

void SmoothSeam(btManifoldPoint& contact, const btCollisionObjectWrapper& a,
                const btCollisionObjectWrapper& b, const btDbvt& standing) {
    const bool box_is_b = b.getCollisionObject()->isStaticObject();
    const btCollisionObjectWrapper &box = box_is_b ? b : a, &mover = box_is_b ? a : b;
    if (!box.getCollisionObject()->isStaticObject() ||
        box.getCollisionShape()->getShapeType() != BOX_SHAPE_PROXYTYPE ||
        mover.getCollisionShape()->getShapeType() != CAPSULE_SHAPE_PROXYTYPE)
        return;

    const btTransform& place = box.getWorldTransform();
    const btVector3 outwards = box_is_b ? contact.m_normalWorldOnB : -contact.m_normalWorldOnB;
    // A vector times a basis is turned by the inverse rotation, which gives the normal in the
    // box's own axes. There (0.6, 0.8, 0) picks axis 1 and its positive face.
    const btVector3 local = outwards * place.getBasis();
    const int axis = local.absolute().maxAxis();
    const btVector3 face = place.getBasis().getColumn(axis) * (local[axis] < 0 ? -1.0f : 1.0f);
    const btVector3 aside = outwards - face * outwards.dot(face);
    // A normal that is already straight has no side to look to, and normalized() would divide by
    // zero.
    if (aside.length2() < 1e-6f) return;

    const auto& shape = static_cast<const btBoxShape&>(*box.getCollisionShape());
    const float level = place.getOrigin().dot(face) + shape.getHalfExtentsWithMargin()[axis];
    btVector3 beyond = box_is_b ? contact.m_positionWorldOnB : contact.m_positionWorldOnA;
    beyond += aside.normalized() * kBeyondEdge + face * (level - kBelowFace - beyond.dot(face));
    if (!is_in_neighbour(beyond, shape, standing)) return;

    const btTransform& pose = mover.getWorldTransform();
    const btVector3 on_mover = pose * static_cast<const btConvexShape*>(mover.getCollisionShape())
                                          ->localGetSupportingVertex(-face * pose.getBasis());
    // Negative while the capsule is in the face: its lowest point at 2.49 over a level of 2.5
    // gives -0.01.
    contact.m_distance1 = on_mover.dot(face) - level;
    const btVector3 on_box = on_mover - face * contact.m_distance1;
    contact.m_normalWorldOnB = box_is_b ? face : -face;
    contact.m_positionWorldOnA = box_is_b ? on_mover : on_box;
    contact.m_positionWorldOnB = box_is_b ? on_box : on_mover;
    // Bullet recomputes the world points from these local ones in later steps, so they must match
    // the new contact.
    contact.m_localPointA = a.getCollisionObject()->getWorldTransform().invXform(contact.m_positionWorldOnA);
    contact.m_localPointB = b.getCollisionObject()->getWorldTransform().invXform(contact.m_positionWorldOnB);
}

}  // namespace engine
