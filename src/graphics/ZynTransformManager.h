/*
 * Adds a world transform with a stack of saved matrices, and masked layers, to the target manager.
 * The public calls work on the target's world matrix through the private Transform, or on its cuts
 * through PushMask. Pushes and pops are to be paired within one pass, since EndPass clears the
 * stack.
 */
#pragma once
// Transforms and layers, for the back ends that know them.

#include "graphics/ZynTargetManager.h"

class CZynTransformManager : public CZynTargetManager
{
public:
    BOOL SupportsTransparency() const override { return TRUE; }

    void PushLayer(const CZynGeometry& mask, double opacity = 1, const CZynMatrix& maskTransform = {}) override;
    void PushOpacityMaskLayer(const CZynGeometry& mask, const CZynBrush& brush,
                              const CZynMatrix& maskTransform = {}) override;
    // One call ends either kind of layer, because plain and opacity-mask layers are both pushed as
    // Cut::Layer.
    void PopLayer() override { PopCut(Cut::Layer); }

    void PushTransform() override;
    BOOL PopTransform() override;
    void ResetTransform() override;
    void RotateTransform(double angle, const CZynPoint& center = NoCenter()) override;
    void ScaleTransform(const CZynSize& factors, const CZynPoint& center = NoCenter()) override;
    void TranslateTransform(const CZynSize& offset) override;
    void SetTransformMatrix(const CZynMatrix& matrix) override;
    void GetTransformMatrix(CZynMatrix& matrix) const override;
    void TransformPoint(CZynPoint& point) const override;
    BOOL MirrorTransform(const CZynRect& rect) override;

protected:
    using CZynTargetManager::CZynTargetManager;

    void EndPass() override;

private:
    void Transform(const CZynMatrix& matrix);
    void PushMask(const CZynGeometry& mask, const CZynMatrix& maskTransform, double opacity, ID2D1Brush* opacityBrush);

    // Worlds saved by PushTransform, the latest at the back.
    std::vector<D2D1_MATRIX_3X2_F> m_transforms;
};
