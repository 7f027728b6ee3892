/*
 * Describes a picture by its source (resource, file path, icon, bitmap or encoded bytes), wanted
 * size and colour effects, while the base class holds the native pictures made from that. The
 * setters here drop those native pictures when the description changes, so that the next drawing
 * makes them anew. Source and size setters call Destroy; effect setters go through DropMade, which
 * spares a picture that has no source to be made from again. Copying duplicates owned handles but
 * shares copied bytes.
 */
#include "graphics/ZynImage.h"

#include <algorithm>

#include "graphics/ZynGraphicsManager.h"

CZynImage::CZynImage(UINT resourceId, LPCTSTR resourceType, BOOL scaleToDpi, BOOL invertLightness)
    : m_resourceId(resourceId), m_resourceType(resourceType), m_scaleToDpi(scaleToDpi),
      m_invertLightness(invertLightness)
{
}

// Ownership is recorded only for a handle that is not null.
CZynImage::CZynImage(HBITMAP bitmap, BOOL ignoreAlpha, BOOL own)
    : m_bitmap(bitmap), m_ignoreAlpha(ignoreAlpha), m_ownsHandles(own && bitmap)
{
}

CZynImage::CZynImage(HICON icon, BOOL own) : m_icon(icon), m_ownsHandles(own && icon) {}

// The base starts without native objects, since those belong to the other image's entries;
// CopyFrom fills in the rest.
CZynImage::CZynImage(const CZynImage& other) : CZynGraphicsResource()
{
    CopyFrom(other);
}

CZynImage::~CZynImage()
{
    ReleaseSource();
}

CZynImage& CZynImage::operator=(const CZynImage& other)
{
    CopyFrom(other);
    return *this;
}

// Frees the handles only when they are owned, but forgets them in either case. After that
// m_ownsHandles is FALSE, which CopyFrom relies on when it borrows handles.
void CZynImage::ReleaseSource()
{
    if (m_ownsHandles) {
        if (m_icon)
            DestroyIcon(m_icon);
        if (m_bitmap)
            DeleteObject(m_bitmap);
    }
    m_icon = nullptr;
    m_bitmap = nullptr;
    m_ownsHandles = FALSE;
}

// A picture can also live in the native object alone, as one that was drawn offscreen.
BOOL CZynImage::IsEmpty() const
{
    return !m_resourceId && !m_icon && !m_bitmap && m_path.IsEmpty() && !m_bufferLength && !GetManager();
}

void CZynImage::SetResource(UINT id, LPCTSTR type, BOOL invertLightness, HINSTANCE module)
{
    Destroy();
    m_resourceId = id;
    // Only the pointer is kept, so the type string must outlive its use by this image.
    m_resourceType = type;
    m_invertLightness = invertLightness;
    m_module = module;
}

void CZynImage::SetPath(const CString& path, BOOL invertLightness)
{
    Destroy();
    m_path = path;
    m_invertLightness = invertLightness;
}

void CZynImage::SetBuffer(const BYTE* data, UINT length, BOOL copy, BOOL invertLightness)
{
    Destroy();
    std::shared_ptr<const std::vector<BYTE>> own;
    if (data && length && copy) {
        // Copied before m_ownBuffer is replaced, so the data may lie in the buffer this image
        // already holds.
        own = std::make_shared<std::vector<BYTE>>(data, data + length);
        data = own->data();
    }
    m_ownBuffer = std::move(own);
    // Null data or a length of 0 ends as a null pointer with length 0, so the two fields always
    // agree and IsEmpty can test the length alone.
    m_buffer = length ? data : nullptr;
    m_bufferLength = m_buffer ? length : 0;
    m_invertLightness = invertLightness;
}

void CZynImage::SetSize(const CZynSize& size)
{
    // An unchanged size keeps the native pictures, which saves making them again.
    if (m_size == size)
        return;
    Destroy();
    m_size = size;
}

void CZynImage::SetScaleToDpi(BOOL scale)
{
    if (m_scaleToDpi == scale)
        return;
    Destroy();
    m_scaleToDpi = scale;
}

void CZynImage::SetMapTo3DColors(BOOL map)
{
    if (m_mapTo3DColors == map)
        return;
    Destroy();
    m_mapTo3DColors = map;
}

// One number carries three kinds of change, so setting one replaces the others: MakeDarker(0.3)
// stores 0.3, MakeLighter(0.3) stores 1.3 and SetLuminance(0.5) stores 2.5. The value 1 means no
// change. The clamps in the callers keep each kind within its own range.
void CZynImage::SetLightRatio(double ratio, BOOL scaleBrightness)
{
    if (m_lightRatio == ratio)
        return;
    m_lightRatio = ratio;
    m_scaleBrightness = scaleBrightness;
    DropMade();
}

void CZynImage::MakeDarker(double ratio, BOOL scaleBrightness)
{
    SetLightRatio(std::clamp(ratio, 0.0, 1.0), scaleBrightness);
}

void CZynImage::MakeLighter(double ratio, BOOL scaleBrightness)
{
    SetLightRatio(std::clamp(ratio + 1, 1.0, 2.0), scaleBrightness);
}

void CZynImage::SetLuminance(double value, BOOL scaleBrightness)
{
    SetLightRatio(std::clamp(value + 2, 2.0, 3.0), scaleBrightness);
}

void CZynImage::SetColorTheme(const CZynColor& color)
{
    if (m_colorTheme == color)
        return;
    m_colorTheme = color;
    DropMade();
}

void CZynImage::SetGrayScale(double strength)
{
    if (m_grayScale == strength)
        return;
    m_grayScale = strength;
    DropMade();
}

void CZynImage::ResetEffects()
{
    // Without effects the native pictures are still right and stay.
    if (!HasEffects())
        return;
    m_lightRatio = 1;
    m_scaleBrightness = FALSE;
    m_colorTheme = CZynColor();
    m_grayScale = 0;
    DropMade();
}

// Native pictures that can be made again; one that was drawn offscreen is all there is and stays.
void CZynImage::DropMade()
{
    if (m_resourceId || m_icon || m_bitmap || !m_path.IsEmpty() || m_bufferLength)
        Destroy();
}

BOOL CZynImage::HasEffects() const
{
    return m_lightRatio != 1 || !m_colorTheme.IsEmpty() || m_grayScale != 0;
}

CZynSize CZynImage::GetSize(CZynGraphicsManager* manager) const
{
    if (!manager)
        manager = GetManager();
    return manager ? manager->GetImageSize(*this) : CZynSize();
}

// Copying from a default image frees owned handles and brings the copied settings back to their
// defaults, such as interpolation 2.
void CZynImage::Clear()
{
    CopyFrom(CZynImage());
}

void CZynImage::CopyFrom(const CZynImage& other)
{
    // Needed before anything is released: copying an image onto itself would otherwise free the
    // very handles it is about to copy.
    if (this == &other)
        return;
    Destroy();
    ReleaseSource();
    m_resourceId = other.m_resourceId;
    m_resourceType = other.m_resourceType;
    m_module = other.m_module;
    m_path = other.m_path;
    m_ignoreAlpha = other.m_ignoreAlpha;
    // Both images share the bytes, which are const, so m_buffer stays valid in the copy even after
    // the other image is gone.
    m_ownBuffer = other.m_ownBuffer;
    m_buffer = other.m_buffer;
    m_bufferLength = other.m_bufferLength;
    m_size = other.m_size;
    m_scaleToDpi = other.m_scaleToDpi;
    m_mapTo3DColors = other.m_mapTo3DColors;
    m_invertLightness = other.m_invertLightness;
    m_interpolation = other.m_interpolation;
    m_lightRatio = other.m_lightRatio;
    m_scaleBrightness = other.m_scaleBrightness;
    m_colorTheme = other.m_colorTheme;
    m_grayScale = other.m_grayScale;

    // Each image frees what it owns, so owned handles are duplicated; sharing them would free them
    // twice. If duplication fails, the handle is null and nothing is owned. Handles that are not
    // owned are just borrowed again.
    if (other.m_ownsHandles) {
        m_icon = other.m_icon ? CopyIcon(other.m_icon) : nullptr;
        m_bitmap = other.m_bitmap
                       ? HBITMAP(CopyImage(other.m_bitmap, IMAGE_BITMAP, 0, 0, LR_DEFAULTCOLOR | LR_CREATEDIBSECTION))
                       : nullptr;
        m_ownsHandles = m_icon || m_bitmap;
    } else {
        m_icon = other.m_icon;
        m_bitmap = other.m_bitmap;
    }
    // What was drawn offscreen exists as a native picture only.
    if (CZynGraphicsManager* manager = other.GetManager())
        manager->CopyImageRect(other, *this);
}

// Handles and buffers are compared by identity, not by content. A copy of an image that owns its
// bitmap is therefore unequal to it, as CopyFrom made a new handle, while a copy sharing
// m_ownBuffer has the same m_buffer.
BOOL CZynImage::IsEqual(const CZynImage& other) const
{
    return m_resourceId == other.m_resourceId && m_resourceType == other.m_resourceType && m_module == other.m_module &&
           m_invertLightness == other.m_invertLightness && m_interpolation == other.m_interpolation &&
           m_path == other.m_path && m_icon == other.m_icon && m_bitmap == other.m_bitmap &&
           m_ignoreAlpha == other.m_ignoreAlpha && m_lightRatio == other.m_lightRatio &&
           m_scaleBrightness == other.m_scaleBrightness && m_grayScale == other.m_grayScale &&
           m_colorTheme == other.m_colorTheme && m_size == other.m_size && m_buffer == other.m_buffer &&
           m_bufferLength == other.m_bufferLength;
}
