/*
 * Holds what the back ends share: choosing and creating a manager, linking it to a parent, clip
 * and text helpers, picture effects, the shadow's state, offscreen layers and right-to-left
 * mirroring. Drawing itself goes through the virtual primitives. A manager that copies another's
 * settings becomes its child and takes over its native owner, so both share the native objects of
 * resources. A layer is added first, then drawn into through the manager that comes back, and at
 * last flushed into this one or removed undrawn.
 */
#include "graphics/ZynGraphicsManager.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "core/ZynSystemInfo.h"
#include "drawing/BitmapEffects.h"
#include "drawing/NoColor.h"
#include "graphics/ZynGraphicsManagerD2D.h"
#include "graphics/ZynGraphicsManagerGDI.h"
#include "graphics/ZynGraphicsManagerGdiPlus.h"

IMPLEMENT_DYNAMIC(CZynGraphicsManager, CObject)

CZynGraphicsManager::CreateHook CZynGraphicsManager::m_createHook = nullptr;
// Stands in for ZynGraphicsDefault in CreateManager.
int CZynGraphicsManager::m_defaultKind = ZynGraphicsD2D;
BOOL CZynGraphicsManager::m_bSnapLinesToPixels = TRUE;
BOOL CZynGraphicsManager::m_bSnapRectanglesToPixels = TRUE;

// The Direct2D factories and GDI+ serve the whole process, so they are released here and not by a
// single manager. GDI+ objects have to be gone before GDI+ shuts down.
static const CZynRecordListener g_cleanUp(CZynRecordListener::CleanUp, [] {
    CZynGraphicsManagerD2D::ReleaseFactories();
    CZynGraphicsManagerGdiPlus::ShutdownGdiPlus();
});

// Defined here and not in the header because the unique_ptr members need the complete types
// CZynGraphicsManager and CBitmap to delete them, and the header has only declared these where the
// layer stands.
CZynEffectLayer::CZynEffectLayer() = default;
CZynEffectLayer::~CZynEffectLayer() = default;

CZynGraphicsManager::CZynGraphicsManager() = default;

// The target stays the caller's and is kept as a bare pointer, so it must live as long as the
// manager draws into it. Having one is what makes IsOffscreen true.
CZynGraphicsManager::CZynGraphicsManager(const CZynRect& rect, CZynImage* image)
    : m_targetImage(image), m_targetRect(rect)
{
}

CZynGraphicsManager::CZynGraphicsManager(const CZynRect& rect, CBitmap* bitmap)
    : m_targetBitmap(bitmap), m_targetRect(rect)
{
}

CZynGraphicsManager::~CZynGraphicsManager()
{
    // The layers go first, as their managers may be children of this one and take themselves off
    // m_children while it is still intact. Children that remain lose their parent pointer, or they
    // would later reach into a list that is gone.
    RemoveOffscreenLayers();
    for (CZynGraphicsManager* child : m_children)
        child->m_parent = nullptr;
    SetParent(nullptr);
    // Others may hold the same owner through their shared_ptr, so it can live on. Only the manager
    // it names drops the native objects, then clears the name so that nobody follows it to a
    // deleted manager.
    if (m_owner->manager == this) {
        m_owner->DropAll();
        m_owner->manager = nullptr;
    }
}

void CZynGraphicsManager::SetParent(CZynGraphicsManager* parent)
{
    // Leaving the old list before joining the new one keeps a manager from standing in a list
    // twice, even when the parent stays the same. A null parent just detaches.
    if (m_parent)
        std::erase(m_parent->m_children, this);
    m_parent = parent;
    if (m_parent)
        m_parent->m_children.push_back(this);
}

CZynGraphicsManager* CZynGraphicsManager::CreateManager(int kind, BOOL fallback,
                                                        const CZynGraphicsManagerParams* params)
{
    if (kind == ZynGraphicsDefault)
        kind = m_defaultKind;
    // The hook gets the kind with the default already replaced. A manager from it that isn't valid
    // is deleted, and the usual choice goes on.
    if (m_createHook) {
        std::unique_ptr<CZynGraphicsManager> manager(m_createHook(kind, fallback, params));
        if (manager && manager->IsValid())
            return manager.release();
    }
    if (kind == ZynGraphicsD2D) {
        auto manager = std::make_unique<CZynGraphicsManagerD2D>(nullptr, TRUE, params);
        if (manager->IsValid())
            return manager.release();
        // With fallback the kind moves on to the next test: Direct2D (2) becomes GDI+ (3), and
        // that becomes GDI (1). Without it the kind stays 2, matches neither test below and the
        // result is null. Asking for GDI skips both tests.
        kind = fallback ? int(ZynGraphicsGdiPlus) : kind;
    }
    if (kind == ZynGraphicsGdiPlus) {
        auto manager = std::make_unique<CZynGraphicsManagerGdiPlus>(nullptr, TRUE, params);
        if (manager->IsValid())
            return manager.release();
        kind = fallback ? int(ZynGraphicsGDI) : kind;
    }
    return kind == ZynGraphicsGDI ? new CZynGraphicsManagerGDI(nullptr, TRUE, params) : nullptr;
}

// For back ends without an offscreen bitmap; AddOffscreenLayer passes the null on to its caller.
CZynGraphicsManager* CZynGraphicsManager::CreateOffscreenManagerEx(const CZynRect&, CBitmap*, BOOL)
{
    return nullptr;
}

BOOL CZynGraphicsManager::DestroyNative(const CZynGraphicsResource& resource)
{
    resource.DetachFromManager(this);
    return TRUE;
}

void CZynGraphicsManager::CopySettingsFrom(CZynGraphicsManager* other, BOOL noBackground)
{
    m_capabilities = other->m_capabilities;
    m_mirrorRect = other->m_mirrorRect;
    m_isRightToLeft = other->m_isRightToLeft;
    SetAntialiasing(other->IsAntialiasing());
    SetParent(other);
    // What was made under this manager's own owner has to be dropped while m_owner still leads to
    // it. If the owner names another manager, its objects are in shared use and are left alone.
    if (m_owner->manager == this)
        m_owner->DropAll();
    m_owner = other->m_owner;
    m_noBackground = noBackground;
}

void CZynGraphicsManager::CopyTransformFrom(const CZynGraphicsManager* other)
{
    // With a null or invalid manager on either side, or an empty matrix below, the transform and
    // the scale stay as they were.
    if (!other || !IsValid() || !other->IsValid())
        return;
    CZynMatrix matrix;
    other->GetTransformMatrix(matrix);
    if (matrix.IsEmpty())
        return;
    ResetTransform();
    SetTransformMatrix(matrix);
    // Comes last because the base ResetTransform puts the scale back to 1.
    m_scale = other->m_scale;
}

// Takes a pointer that may be null, where DrawText wants a CString: null draws nothing, and
// GetTextSizeOf likewise measures it as a zero size.
void CZynGraphicsManager::DrawTextAt(LPCTSTR text, const CZynRect& rect, const CZynTextFormat& format,
                                     const CZynBrush& brush)
{
    if (text)
        DrawText(text, rect, format, brush);
}

CZynSize CZynGraphicsManager::GetTextSizeOf(LPCTSTR text, const CZynTextFormat& format, double maxWidth,
                                            BOOL ignoreAngle)
{
    return text ? GetTextSize(text, format, maxWidth, ignoreAngle) : CZynSize();
}

// --- Clip

void CZynGraphicsManager::SetClipRect(const CZynRect& rect, int mode)
{
    // The shape is a temporary that ends with this statement, so a back end's SetClipGeometry must
    // not keep its address.
    SetClipGeometry(CZynRectangleGeometry(rect), mode);
}

void CZynGraphicsManager::SetClipEllipse(const CZynEllipse& ellipse, int mode)
{
    SetClipGeometry(CZynEllipseGeometry(ellipse), mode);
}

void CZynGraphicsManager::SetClipRoundedRect(const CZynRoundedRect& rect, int mode)
{
    SetClipGeometry(CZynRoundedRectangleGeometry(rect), mode);
}

// --- Pictures

BOOL CZynGraphicsManager::ApplyImageEffects(const CZynImage& image, HBITMAP bitmap)
{
    // The effects build on each other: theme, then light, then grey. TRUE means that something was
    // applied and no step failed. FALSE covers both "nothing to do" and a failure, and after a
    // failed later step the bitmap may already carry the earlier ones.
    if (!bitmap)
        return FALSE;
    BOOL isChanged = FALSE;
    if (const CZynColor& theme = image.GetColorTheme(); !theme.IsEmpty()) {
        // The tables start out mapping each value to itself and are then tinted. The theme's alpha
        // gives the strength in percent: 0.5 becomes 50.
        BYTE tables[3 * 256];
        InitIdentityColorTables(tables);
        MakeColorizeTables(tables, theme.ToCOLORREF(), int(theme.a * 100));
        if (!ApplyColorTables(bitmap, NoColor, image.IsAlphaIgnored(), tables, TRUE))
            return FALSE;
        isChanged = TRUE;
    }
    // A ratio of 1 changes nothing. A scaled image with 1.5 goes to the brightness function, but
    // with 2.5, or when it isn't scaled, to the lightness one.
    if (const double ratio = image.GetLightRatio(); ratio != 1) {
        // The ratio's two forms of "no change", 0 darker and 0 lighter, both leave the picture alone.
        const BOOL done = image.IsBrightnessScaled() && ratio <= 2
                              ? AdjustBitmapBrightness(bitmap, NoColor, image.IsAlphaIgnored(), ratio)
                              : AdjustBitmapLightness(bitmap, NoColor, ratio);
        if (!done)
            return FALSE;
        isChanged = TRUE;
    }
    if (image.GetGrayScale() > 0)
        return GrayScaleBitmap(bitmap, NoColor, image.IsAlphaIgnored(), image.GetGrayScale());
    return isChanged;
}

// --- Shadows and effects

void CZynGraphicsManager::SetShadow(BOOL enable, const CZynColor& color, int transparency, int angle, int distance)
{
    m_isShadowOn = enable;
    if (enable) {
        // Transparency turns into opacity: 30 percent gives 0.7. Switching the shadow off skips
        // this block, so colour and offsets are kept.
        m_shadowBrush.CopyFrom(CZynBrush(color, (100 - transparency) * 0.01));
        const double radians = angle * std::numbers::pi / 180;
        // The sine is negated because y grows downwards while the angle runs counter-clockwise: 45
        // degrees and a distance of 3 give about (2.12, -2.12), to the right and up.
        m_shadowOffsets = {distance * std::cos(radians), -distance * std::sin(radians)};
    }
    OnShadowChanged();
}

void CZynGraphicsManager::EnableShadow(BOOL enable, const CZynShadowOffsets& offsets)
{
    m_isShadowOn = enable;
    if (enable) {
        m_shadowOffsets = offsets;
        // A colour from an earlier SetShadow is kept; the grey at opacity 0.3 only fills in when
        // there is none. The offsets are replaced in either case.
        if (m_shadowBrush.IsFullyEmpty())
            m_shadowBrush.SetColor(CZynColor(169 / 255.0, 169 / 255.0, 169 / 255.0), 0.3);
    }
    OnShadowChanged();
}

CZynGraphicsManager* CZynGraphicsManager::AddOffscreenLayer(CZynEffectLayer* layer)
{
    if (!layer)
        return nullptr;
    // From here on the manager owns the layer, even if null is returned below, so the caller must
    // not delete it. A layer without a manager stays in the list and counts in later calls, but
    // flushing passes over it.
    m_layers.emplace_back(layer);
    layer->m_bitmap = std::make_unique<CBitmap>();
    CZynGraphicsManager* maker = m_parent ? m_parent : this;
    layer->m_manager.reset(maker->CreateOffscreenManagerEx(layer->m_rect, layer->m_bitmap.get(), TRUE));
    if (!layer->m_manager)
        return nullptr;
    layer->m_manager->CopyTransformFrom(this);
    // Drawing code keeps using the same coordinates; the origin says which point falls on the
    // bitmap's corner. A rectangle at (10, 20) with an offset of (2, 2) gives (12, 22).
    layer->m_manager->SetOrigin(layer->m_offset + layer->m_rect.TopLeft());
    return layer->m_manager.get();
}

void CZynGraphicsManager::FlushOffscreenLayers(int count)
{
    const int all = int(m_layers.size());
    if (count < 0 || count > all)
        count = all;
    // Takes the last ones in the order they were added, so later layers end up on top: with 5
    // layers and a count of 2, those at 3 and 4.
    for (int i = all - count; i < all; ++i) {
        CZynEffectLayer& layer = *m_layers[i];
        if (!layer.m_manager)
            continue;
        layer.m_manager = nullptr; // puts the picture into the bitmap
        if (!layer.m_bitmap->GetSafeHandle())
            continue;
        CZynMatrix transform;
        GetTransformMatrix(transform);
        layer.SetTransform(transform);
        HBITMAP effect = layer.CreateEffectBitmap(*layer.m_bitmap, IsDirect2D());
        if (!effect)
            continue;
        const CZynImage image(effect, m_kind == ZynGraphicsGDI, TRUE);
        // Saved by hand, as ResetTransform sets the scale to 1 and the base PopTransform doesn't
        // bring it back.
        const CZynSize scale = m_scale;
        PushTransform();
        // The layer was drawn with this manager's transform copied into it, so its pixels already
        // contain it; drawing the picture under the transform would apply it twice.
        ResetTransform();
        // The layer was drawn as the window runs, unlike pictures from elsewhere.
        const BOOL isRightToLeft = std::exchange(m_isRightToLeft, FALSE);
        DrawImage(image, layer.m_rect.TopLeft());
        m_isRightToLeft = isRightToLeft;
        PopTransform();
        m_scale = scale;
    }
    RemoveOffscreenLayers(count);
}

// Drops the last layers without drawing them; a negative or too large count drops all. With 5
// layers and a count of 2, the first 3 stay.
void CZynGraphicsManager::RemoveOffscreenLayers(int count)
{
    const int all = int(m_layers.size());
    m_layers.resize(count < 0 || count > all ? 0 : all - count);
}

CZynTransformScope::CZynTransformScope(CZynGraphicsManager* manager, const CZynRect& rect, BOOL mirror)
{
    // A mirror rectangle with an area means that a scope is already at work, and a second
    // mirroring inside it would undo or shift the first. The scope then stays inactive, as it does
    // for an empty rectangle or a left-to-right window.
    if (!mirror || !manager || manager->m_mirrorRect.Width() * manager->m_mirrorRect.Height() != 0 ||
        rect.left == rect.right || rect.top == rect.bottom || !manager->m_isRightToLeft)
        return;
    manager->PushTransform();
    if (!manager->MirrorTransform(rect)) {
        // Takes back the push so that the transform stack stays balanced; m_manager remains null
        // and the destructor does nothing.
        manager->PopTransform();
        return;
    }
    // Off while the mirror is active, so that code drawing inside the scope doesn't turn things
    // round once more.
    manager->m_isRightToLeft = FALSE;
    manager->m_mirrorRect = rect;
    m_manager = manager;
}

CZynTransformScope::~CZynTransformScope()
{
    if (!m_manager)
        return;
    // Needs the manager to be alive still, and transforms pushed within the scope to be popped by
    // now, or this would take off the wrong one. TRUE is the right value to restore because the
    // constructor goes active only when it found it set.
    m_manager->PopTransform();
    m_manager->m_isRightToLeft = TRUE;
    m_manager->m_mirrorRect.SetRectEmpty();
}
