#pragma once

#include "engine/interface/font.h"
#include "engine/interface/node_part.h"

namespace engine {

/// Makes everything below it part of the screen. Its units are pixels, or parts of a reference size that
/// grows and shrinks with the screen.
class Canvas : public NodePart {
public:
    static constexpr int kRank = -1001;  // before the rectangles below it

    enum class Scaling { ConstantSize, WithScreen };

    /// Higher ones cover lower ones; equal ones follow the hierarchy.
    int Order() const { return order; }
    void SetOrder(int value) { order = value; }

    /// Pixels per unit.
    float ScaleFactor() const;
    void SetConstantScale(float factor);
    /// 0 keeps the reference width, 1 the height, values between weigh the two.
    float Match() const { return match; }
    void SetMatch(float value);
    /// The font of all texts below that name none.
    const Asset<engine::Font>& Font() const { return font; }

    /// Fits the rectangle to the screen.
    void Fit();

    void Describe(Fields& fields) override;
    void Created() override;
    void Enabled() override;
    void Disabled() override;
    void Pass(NodeState& state) override;

private:
    int order = 0;
    Scaling scaling = Scaling::WithScreen;
    float constant_scale = 1;
    Vec2 reference_size{1280, 720};
    float match = 1;
    Asset<engine::Font> font;
};

/// Fades a part of the interface and switches its buttons and its hits, with everything below.
class CanvasGroup : public NodePart {
public:
    float Alpha() const { return alpha; }
    void SetAlpha(float value) { alpha = value; }
    /// Off: buttons and sliders below are disabled but still catch the pointer.
    bool IsInteractable() const { return interactable; }
    void SetInteractable(bool on) { interactable = on; }
    /// Off: the pointer goes through to what lies behind.
    bool BlocksPointer() const { return blocks_pointer; }
    void SetBlocksPointer(bool on) { blocks_pointer = on; }

    void Describe(Fields& fields) override;
    void Pass(NodeState& state) override;

private:
    float alpha = 1;
    bool interactable = true;
    bool blocks_pointer = true;
};

/// Shows what lies below only inside its rectangle, and lets the pointer reach it only there.
class RectMask : public NodePart {
public:
    const Insets& Padding() const { return padding; }
    void SetPadding(const Insets& value) { padding = value; }

    void Describe(Fields& fields) override;
    void Pass(NodeState& state) override;

private:
    Insets padding;  // room kept free at the four sides; negative values let things stick out
};

}  // namespace engine
