/*
 * Ties together the objects that stand behind the drawing interfaces: a counted base class, the
 * functions that make brushes, bitmaps and render targets, and conversions to the geometry types.
 * BrushSource is the link to the filling code: given the world matrix, it supplies the Paint that
 * yields the colours.
 */
#pragma once
// The objects behind Direct2D's interfaces.

#include <memory>

#include "platform/vector/Canvas.h"
#include "platform/vector/Direct2D.h"

namespace platform::vector
{

// Nobody asks these objects for other interfaces.
template <class Interface>
class Counted : public platform::Counted<Interface>
{
public:
    // Answers for IUnknown alone; even the object's own Interface is refused.
    HRESULT QueryInterface(REFIID iid, void** object) override
    {
        // The result is cleared before the check, so a refused caller finds null and not an old
        // pointer.
        if (!object)
            return E_POINTER;
        *object = nullptr;
        if (iid != IID_IUnknown)
            return E_NOINTERFACE;
        *object = static_cast<IUnknown*>(this);
        // The pointer handed out counts as a new reference. The base depends on the template
        // parameter, hence `this->`.
        this->AddRef();
        return S_OK;
    }
};

// Passes the pointer on without AddRef: the reference held by the caller goes over to whoever
// receives the result.
template <class Interface, class Object>
HRESULT Return(Interface** result, Object* object)
{
    *result = object;
    return S_OK;
}

// The Paint depends on the matrix, because gradients and pictures store its inverse. The protected
// destructor keeps anyone from deleting a brush through this type, past its reference count.
class BrushSource
{
public:
    // Good until the brush changes or the next call.
    virtual const Paint& PaintFor(const Matrix& world) = 0;

protected:
    ~BrushSource() = default;
};

ID2D1SolidColorBrush* CreateSolidBrush(const D2D1_COLOR_F& color, const D2D1_BRUSH_PROPERTIES* properties);
ID2D1GradientStopCollection* CreateStops(const D2D1_GRADIENT_STOP* stops, UINT count, D2D1_EXTEND_MODE extend);
ID2D1LinearGradientBrush* CreateLinearBrush(const D2D1_LINEAR_GRADIENT_BRUSH_PROPERTIES& line,
                                            const D2D1_BRUSH_PROPERTIES* properties,
                                            ID2D1GradientStopCollection* stops);
ID2D1RadialGradientBrush* CreateRadialBrush(const D2D1_RADIAL_GRADIENT_BRUSH_PROPERTIES& circle,
                                            const D2D1_BRUSH_PROPERTIES* properties,
                                            ID2D1GradientStopCollection* stops);
ID2D1BitmapBrush* CreatePictureBrush(ID2D1Bitmap* bitmap, const D2D1_BITMAP_BRUSH_PROPERTIES* bitmapProperties,
                                     const D2D1_BRUSH_PROPERTIES* properties);

// Takes a share in the image, so the pixels last as long as the longest holder.
ID2D1Bitmap* CreateBitmapObject(std::shared_ptr<Image> image, const D2D1_BITMAP_PROPERTIES& properties);

HRESULT CreateDCTarget(const D2D1_RENDER_TARGET_PROPERTIES& properties, ID2D1DCRenderTarget** target);
HRESULT CreateWicTarget(IWICBitmap* bitmap, const D2D1_RENDER_TARGET_PROPERTIES& properties,
                        ID2D1RenderTarget** target);

// The figures of `first` and `second` as one area; straight pieces stay within `tolerance`.
void Combine(const Path& first, const Path& second, const Matrix& secondMatrix, D2D1_COMBINE_MODE mode,
             double tolerance, ID2D1GeometrySink& sink);

inline D2D1_POINT_2F ToPoint(Point point)
{
    return {point.x, point.y};
}
inline Point ToPoint(D2D1_POINT_2F point)
{
    return {point.x, point.y};
}
inline Box ToBox(const D2D1_RECT_F& rect)
{
    return {rect.left, rect.top, rect.right, rect.bottom};
}

}
