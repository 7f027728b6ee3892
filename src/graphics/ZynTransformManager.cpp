/*
 * Changes the world matrix of the current Direct2D target and pushes layers that confine drawing
 * to a mask. Rotating, scaling, moving and setting a matrix all end in Transform, which reads the
 * world, multiplies it and writes it back; mirroring, popping and resetting write the world
 * directly. PushTransform and PopTransform keep saved worlds on a stack that lasts until EndPass.
 * Both kinds of layer go through PushMask to the base class's PushCut. Without a target, pushing a
 * layer or changing the matrix through Transform does nothing.
 */
#include "graphics/ZynTransformManager.h"

#include "drawing/ZynGdiPainter.h"

// --- Layers

void CZynTransformManager::PushMask(const CZynGeometry& mask, const CZynMatrix& maskTransform, double opacity,
                                    ID2D1Brush* opacityBrush)
{
    CComPtr<ID2D1Geometry> shape = static_cast<ID2D1Geometry*>(CreateGeometry(mask));
    // An empty mask transform leaves the geometry as it is, which spares a second Direct2D object
    // around it.
    if (shape && !maskTransform.IsEmpty()) {
        CComPtr<ID2D1TransformedGeometry> placed;
        GetFactories().d2d->CreateTransformedGeometry(shape, ToMatrix(maskTransform), &placed);
        shape = placed;
    }
    PushCut({Cut::Layer, {}, shape, {}, FLOAT(opacity), opacityBrush, {}});
}

void CZynTransformManager::PushLayer(const CZynGeometry& mask, double opacity, const CZynMatrix& maskTransform)
{
    if (GetTarget())
        PushMask(mask, maskTransform, opacity, nullptr);
}

void CZynTransformManager::PushOpacityMaskLayer(const CZynGeometry& mask, const CZynBrush& brush,
                                                const CZynMatrix& maskTransform)
{
    if (!GetTarget())
        return;
    if (brush.GetGradientStops().empty()) {
        // A plain colour lets through as much as it is light.
        double hue, saturation, lightness;
        CZynGdiPainter::RGBToHSL(brush.GetColor().ToCOLORREF(), &hue, &saturation, &lightness);
        // Opacity and lightness multiply: a brush of opacity 0.5 whose colour has lightness 0.5
        // gives a layer of opacity 0.25. No brush is needed then.
        return PushMask(mask, maskTransform, brush.GetOpacity() * lightness, nullptr);
    }
    const CZynBrush copy(brush); // fitted to the mask for as long as the layer lasts
    CZynRect bounds;
    GetGeometryBoundingRect(mask, bounds);
    if (ID2D1Brush* native = PrepareBrush(copy, bounds))
        PushMask(mask, maskTransform, 1, native);
}

// --- Transforms

void CZynTransformManager::EndPass()
{
    CZynTargetManager::EndPass();
    // Saved matrices belong to the pass, so those whose PopTransform never came are dropped and
    // can't be restored into the next one.
    m_transforms.clear();
}

// New ones act before what is there, or after it when the manager is told so.
void CZynTransformManager::Transform(const CZynMatrix& matrix)
{
    if (!GetTarget() || matrix.IsEmpty())
        return;
    CZynMatrix world;
    GetTransformMatrix(world);
    world.Multiply(matrix, m_isTransformAppended);
    SetWorld(ToMatrix(world));
}

void CZynTransformManager::PushTransform()
{
    if (GetTarget())
        m_transforms.push_back(GetWorld());
}

// Puts back the whole saved world, whatever was done to it since. FALSE means that nothing was
// saved, which is also the case after a PushTransform without a target.
BOOL CZynTransformManager::PopTransform()
{
    if (m_transforms.empty())
        return FALSE;
    SetWorld(m_transforms.back());
    m_transforms.pop_back();
    return TRUE;
}

void CZynTransformManager::ResetTransform()
{
    SetWorld(D2D1_IDENTITY_MATRIX);
    CZynGraphicsManager::ResetTransform();
}

void CZynTransformManager::RotateTransform(double angle, const CZynPoint& center)
{
    CZynMatrix matrix;
    // NoCenter is a marker and not a point to turn about; the rotation is then about the origin.
    // In both branches the angle changes its sign on the way to the matrix.
    if (center == NoCenter())
        matrix.SetRotate(-angle);
    else
        matrix.SetRotate(-angle, center.x, center.y);
    Transform(matrix);
}

void CZynTransformManager::ScaleTransform(const CZynSize& factors, const CZynPoint& center)
{
    const CZynPoint about = center == NoCenter() ? CZynPoint() : center;
    // The offset keeps the centre where it is. With factor 2 about x = 10 it is 10 - 20 = -10, so
    // 10 stays at 10 and 15 goes to 20.
    Transform(CZynMatrix(factors.cx, 0, 0, factors.cy, about.x - factors.cx * about.x, about.y - factors.cy * about.y));
    CZynGraphicsManager::ScaleTransform(factors, center);
}

void CZynTransformManager::TranslateTransform(const CZynSize& offset)
{
    Transform(CZynMatrix(1, 0, 0, 1, offset.cx, offset.cy));
}

// Combines the matrix with the present world, as the other calls do. To have this matrix alone,
// call ResetTransform first.
void CZynTransformManager::SetTransformMatrix(const CZynMatrix& matrix)
{
    Transform(matrix);
}

void CZynTransformManager::GetTransformMatrix(CZynMatrix& matrix) const
{
    // Reset comes first so that the caller's old values don't remain when there is no target.
    matrix.Reset();
    const D2D1_MATRIX_3X2_F& m = GetWorld();
    if (GetTarget())
        matrix.Set(m._11, m._12, m._21, m._22, m._31, m._32);
}

void CZynTransformManager::TransformPoint(CZynPoint& point) const
{
    CZynMatrix world;
    GetTransformMatrix(world);
    world.TransformPoint(point);
}

BOOL CZynTransformManager::MirrorTransform(const CZynRect& rect)
{
    if (!GetTarget())
        return FALSE;
    CZynMatrix world;
    GetTransformMatrix(world);
    // Maps x to left + right - x: in a rectangle from 10 to 110, 30 goes to 90 and the edges
    // change places. The order given by m_isTransformAppended is not consulted here.
    world.Multiply(CZynMatrix(-1, 0, 0, 1, rect.left + rect.right, 0));
    SetWorld(ToMatrix(world));
    return TRUE;
}
