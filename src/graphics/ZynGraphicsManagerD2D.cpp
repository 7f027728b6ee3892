/*
 * Draws through Direct2D, either onto a device context or, for an offscreen manager, into an image
 * or a bitmap. Startup loads the libraries and factories, which all managers share until
 * ReleaseFactories. A manager for a device context is bound first, and then BeginDraw and EndDraw
 * enclose a pass; an offscreen one needs no binding, makes its target in BeginDraw and hands over
 * the result in EndDraw. A target that is set marks an open pass, so a second BeginDraw is refused
 * and an EndDraw without a pass does nothing.
 */
#include "graphics/ZynGraphicsManagerD2D.h"

#include <algorithm>
#include <cmath>

#include "drawing/ZynGdiPainter.h"

IMPLEMENT_DYNCREATE(CZynGraphicsManagerD2D, CZynGraphicsManager)

namespace
{

// Unknown lets Startup try, or try again. Unusable is final, because ReleaseFactories acts only on
// Usable and so never resets it.
enum class Library { Unknown, Usable, Unusable };
Library library = Library::Unknown;
HMODULE d2dModule = nullptr;
HMODULE writeModule = nullptr;

// The last parameter only lends its type, so the header's declaration supplies the signature. The
// result is null if the module or the export is missing.
template <class Function>
Function* FindFunction(HMODULE module, LPCSTR name, Function*)
{
    return module ? reinterpret_cast<Function*>(GetProcAddress(module, name)) : nullptr;
}

}

// --- The libraries

// Empty until Startup has succeeded.
CZynTargetManager::Factories& CZynGraphicsManagerD2D::BoundFactories()
{
    static Factories factories;
    return factories;
}

BOOL CZynGraphicsManagerD2D::Startup()
{
    if (library != Library::Unknown)
        return library == Library::Usable;
    Factories& factories = BoundFactories();
    CoInitialize(nullptr);
    // The module survives a failed attempt, so a retry doesn't load it twice and one FreeLibrary
    // stays enough.
    if (!d2dModule)
        d2dModule = LoadLibraryW(u"D2D1.dll");
    auto* createD2D = FindFunction(d2dModule, "D2D1CreateFactory", &D2D1CreateFactory);
    if (!createD2D || FAILED(createD2D(D2D1_FACTORY_TYPE_SINGLE_THREADED, IID_ID2D1Factory, nullptr,
                                       reinterpret_cast<void**>(&factories.d2d))))
        return FALSE; // the next call looks again

    // Without these two there is no text or there are no pictures, but everything else.
    writeModule = LoadLibraryW(u"DWrite.dll");
    if (auto* createWrite = FindFunction(writeModule, "DWriteCreateFactory", &DWriteCreateFactory))
        createWrite(DWRITE_FACTORY_TYPE_ISOLATED, IID_IDWriteFactory, reinterpret_cast<IUnknown**>(&factories.write));
    // Needs the CoInitialize above. On failure the pointer stays null, which BeginDraw checks
    // before it makes a bitmap target.
    factories.imaging.CoCreateInstance(CLSID_WICImagingFactory);

    // Must be set before the test: DrawsRight constructs a manager whose constructor calls
    // Startup, and with Unknown that would recurse. ReleaseFactories needs Usable too, and leaves
    // Unknown behind, so Unusable is set after it.
    library = Library::Usable;
    if (!DrawsRight()) {
        ReleaseFactories();
        library = Library::Unusable;
    }
    return library == Library::Usable;
}

void CZynGraphicsManagerD2D::ReleaseFactories()
{
    if (library != Library::Usable)
        return;
    // The factories go first, since releasing them runs code inside the modules that are freed
    // next.
    BoundFactories() = Factories();
    for (HMODULE* module : {&d2dModule, &writeModule}) {
        if (*module)
            FreeLibrary(std::exchange(*module, nullptr));
    }
    library = Library::Unknown;
}

// Fills a small bitmap and reads the colour back.
bool CZynGraphicsManagerD2D::DrawsRight()
{
    constexpr int Size = 9;
    // The bytes lie in the order blue, green, red, alpha, so the brush colour below must read back
    // as these, give or take 5.
    constexpr BYTE Expected[] = {128, 192, 255, 255};
    CDC dc;
    dc.CreateCompatibleDC(nullptr);
    CBitmap bitmap;
    void* bits = nullptr;
    bitmap.Attach(CZynGdiPainter::CreateDIB32(CSize(Size, Size), &bits));
    if (!bits)
        return false;
    HGDIOBJ old = ::SelectObject(dc, bitmap);
    bool isDrawn = false;
    {
        // Built without a device context, so the constructor begins no pass. BindDC would report a
        // failure here, as a memory context has no window. The block destroys the manager before
        // the bitmap is deselected.
        CZynGraphicsManagerD2D manager;
        manager.BindDCAndRect(&dc, CRect(0, 0, Size, Size));
        if (!manager.HasBindError() && manager.BeginDraw()) {
            manager.Clear();
            manager.FillRectangle(CZynRect(-2, Size + 2, -2, Size + 2),
                                  CZynBrush(CZynColor(1, 192 / 255.0, 128 / 255.0)));
            manager.EndDraw();
            isDrawn = true;
        }
    }
    ::SelectObject(dc, old);
    const BYTE* bytes = static_cast<const BYTE*>(bits);
    for (int i = 0; isDrawn && i < Size * Size * 4; ++i)
        isDrawn = std::abs(bytes[i] - Expected[i % 4]) <= 5;
    return isDrawn;
}

// Whoever still draws after the release gets them again.
const CZynTargetManager::Factories& CZynGraphicsManagerD2D::GetFactories() const
{
    Startup();
    return BoundFactories();
}

// --- Construction

CZynGraphicsManagerD2D::CZynGraphicsManagerD2D(CDC* dc, BOOL doubleBuffer, const CZynGraphicsManagerParams* params)
{
    m_kind = ZynGraphicsD2D;
    m_capabilities = ZynCanDrawEverything;
    if (!Startup())
        return;
    D2D1_RENDER_TARGET_PROPERTIES properties{};
    properties.pixelFormat = {DXGI_FORMAT_B8G8R8A8_UNORM, D2D1_ALPHA_MODE_IGNORE};
    if (params) {
        if (params->softwareRendering)
            properties.type = D2D1_RENDER_TARGET_TYPE_SOFTWARE;
        if (params->premultipliedAlpha)
            properties.pixelFormat.alphaMode = D2D1_ALPHA_MODE_PREMULTIPLIED;
        properties.dpiX = params->dpiX;
        properties.dpiY = params->dpiY;
    }
    GetFactories().d2d->CreateDCRenderTarget(properties, &m_dcTarget);
    BindDC(dc, doubleBuffer);
    if (dc)
        BeginDraw();
}

CZynGraphicsManagerD2D::CZynGraphicsManagerD2D(const Offscreen& target) : CZynTransformManager(target)
{
    m_kind = ZynGraphicsD2D;
    m_capabilities = ZynCanDrawEverything;
}

CZynGraphicsManagerD2D::~CZynGraphicsManagerD2D()
{
    // An offscreen manager destroyed during a pass still delivers its result here, so its image or
    // bitmap must still exist.
    EndDraw();
}

// --- Binding and the pass

void CZynGraphicsManagerD2D::BindDC(CDC* dc, BOOL)
{
    m_bindFailed = FALSE;
    m_dc = dc;
    if (!dc || IsOffscreen())
        return;
    CRect rect;
    if (dc->IsPrinting()) {
        rect = m_printRect;
        if (rect.IsRectEmpty())
            rect = CRect(0, 0, dc->GetDeviceCaps(HORZRES), dc->GetDeviceCaps(VERTRES));
        // Moved to the origin because BindDCAndRect adds the print offset again: (100, 50, 500,
        // 350) becomes (0, 0, 400, 300) here and is shifted back there.
        rect.OffsetRect(-rect.left, -rect.top);
    } else if (HWND window = ::WindowFromDC(*dc)) {
        ::GetClientRect(window, rect);
    } else {
        m_bindFailed = TRUE;
        return;
    }
    BindDCAndRect(dc, rect);
}

void CZynGraphicsManagerD2D::BindDCAndRect(CDC* dc, const CRect& rect)
{
    m_bindFailed = FALSE;
    m_dc = dc;
    if (!m_dcTarget || !dc || IsOffscreen())
        return;
    // A scale of 1 passes 0 and 0, which Direct2D takes as the system DPI; 1.5 on a 96 DPI desktop
    // gives 144. Zero or less keeps the DPI from the constructor.
    if (m_dpiScale > 0) {
        FLOAT dpiX = 0, dpiY = 0;
        if (m_dpiScale != 1)
            GetFactories().d2d->GetDesktopDpi(&dpiX, &dpiY);
        m_dcTarget->SetDpi(FLOAT(m_dpiScale * dpiX), FLOAT(m_dpiScale * dpiY));
    }
    CRect area = rect;
    if (dc->IsPrinting())
        area.OffsetRect(m_printRect.TopLeft());
    m_bindFailed = FAILED(m_dcTarget->BindDC(*dc, area));
}

BOOL CZynGraphicsManagerD2D::BeginDraw()
{
    if (GetTarget())
        return FALSE;
    if (!IsOffscreen()) {
        if (m_bindFailed || !m_dcTarget || !m_dc)
            return FALSE;
        BeginPass(m_dcTarget);
        return TRUE;
    }
    // Negative extents become 0 before the unsigned cast, and fractions are dropped.
    const D2D1_SIZE_U size{UINT(std::max(0.0, m_targetRect.Width())), UINT(std::max(0.0, m_targetRect.Height()))};
    if (!size.width || !size.height || !GetFactories().d2d)
        return FALSE;
    const D2D1_PIXEL_FORMAT format{DXGI_FORMAT_B8G8R8A8_UNORM, D2D1_ALPHA_MODE_PREMULTIPLIED};
    if (m_targetImage) {
        CComPtr<ID2D1DCRenderTarget> maker;
        GetFactories().d2d->CreateDCRenderTarget(
            {D2D1_RENDER_TARGET_TYPE_DEFAULT, format, 0, 0, D2D1_RENDER_TARGET_USAGE_NONE, D2D1_FEATURE_LEVEL_DEFAULT},
            &maker);
        if (!maker ||
            FAILED(maker->CreateCompatibleRenderTarget(
                nullptr, &size, &format, D2D1_COMPATIBLE_RENDER_TARGET_OPTIONS_GDI_COMPATIBLE, &m_imageTarget)))
            return FALSE;
        BeginPass(m_imageTarget);
        return TRUE;
    }
    IWICImagingFactory* imaging = GetFactories().imaging;
    CComPtr<ID2D1RenderTarget> target;
    if (!imaging || FAILED(imaging->CreateBitmap(size.width, size.height, GUID_WICPixelFormat32bppPBGRA,
                                                 WICBitmapCacheOnLoad, &m_pixels)))
        return FALSE;
    D2D1_RENDER_TARGET_PROPERTIES properties{};
    properties.pixelFormat = format;
    if (FAILED(GetFactories().d2d->CreateWicBitmapRenderTarget(m_pixels, properties, &target))) {
        m_pixels.Release();
        return FALSE;
    }
    BeginPass(target);
    return TRUE;
}

void CZynGraphicsManagerD2D::EndDraw()
{
    if (!GetTarget())
        return;
    EndPass();
    if (m_imageTarget) {
        CComPtr<ID2D1Bitmap> bitmap;
        m_imageTarget->GetBitmap(&bitmap);
        m_imageTarget.Release();
        m_targetImage->Destroy();
        ID2D1Bitmap* raw = bitmap.Detach();
        m_targetImage->AttachToManager(this,
                                       CZynGraphicsResource::Native(raw, [](ID2D1Bitmap* held) { held->Release(); }));
    } else if (m_pixels) {
        UINT width = 0, height = 0;
        m_pixels->GetSize(&width, &height);
        void* bits = nullptr;
        // A negative height is GDI's sign for top-down rows, the order in which CopyPixels writes.
        // A 10 by 5 bitmap has a stride of 40 bytes and 200 bytes in all.
        HBITMAP result = CZynGdiPainter::CreateDIB32(CSize(int(width), -int(height)), &bits);
        if (bits && SUCCEEDED(m_pixels->CopyPixels(nullptr, width * 4, width * height * 4, static_cast<BYTE*>(bits)))) {
            // The old bitmap is given up only once the copy has succeeded; otherwise it stays and
            // the new one is deleted.
            m_targetBitmap->DeleteObject();
            m_targetBitmap->Attach(result);
        } else if (result) {
            ::DeleteObject(result);
        }
        m_pixels.Release();
    }
}
