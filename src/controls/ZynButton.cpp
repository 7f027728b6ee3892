#include "controls/ZynButton.h"

#include <algorithm>

#include "controls/ZynTooltipFactory.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynUILanguageManager.h"
#include "drawing/ZynGlyphImages.h"
#include "platform/com/AccessibleTraits.h"
#include "resources/drawing/Ids.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynButton, CButton)

BEGIN_MESSAGE_MAP(CZynButton, CButton)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_PAINT()
ON_WM_ERASEBKGND()
ON_WM_SIZE()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_LBUTTONDBLCLK()
ON_WM_MOUSEMOVE()
ON_WM_MOUSELEAVE()
ON_WM_CANCELMODE()
ON_WM_SETCURSOR()
ON_WM_TIMER()
ON_WM_SETFOCUS()
ON_WM_KILLFOCUS()
ON_WM_GETDLGCODE()
ON_WM_ENABLE()
ON_WM_SYSCOLORCHANGE()
ON_MESSAGE(WM_PRINTCLIENT, &CZynButton::OnPrintClient)
ON_MESSAGE(WM_SETFONT, &CZynButton::OnSetFont)
ON_MESSAGE(WM_GETFONT, &CZynButton::OnGetFont)
ON_MESSAGE(BM_GETCHECK, &CZynButton::OnGetCheck)
ON_MESSAGE(BM_SETCHECK, &CZynButton::OnSetCheck)
ON_MESSAGE(BM_SETIMAGE, &CZynButton::OnSetImage)
ON_MESSAGE(BM_GETIMAGE, &CZynButton::OnGetImage)
ON_MESSAGE(BCM_SETNOTE, &CZynButton::OnSetNote)
ON_MESSAGE(BCM_GETNOTE, &CZynButton::OnGetNote)
ON_MESSAGE(BCM_GETNOTELENGTH, &CZynButton::OnGetNoteLength)
ON_MESSAGE(BCM_SETSHIELD, &CZynButton::OnSetShield)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynButton::OnDpiChangedAfterParent)
ON_REGISTERED_MESSAGE(ZYLM_UPDATETOOLTIPS, &CZynButton::OnUpdateTooltips)
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROLVMMODE, &CZynButton::OnSetVisualManagerMode)
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROLAERO, &CZynButton::OnSetGlass)
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROBACKSTAGEMMODE, &CZynButton::OnSetBackstageMode)
ON_REGISTERED_MESSAGE(ZYLM_ONCHANGEUNDERLINE, &CZynButton::OnChangeUnderline)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynButton::OnChangeVisualManager)
ON_REGISTERED_MESSAGE(ZYLM_ROUNDED_CORNERS_ALLOWED, &CZynButton::OnRoundedCornersAllowed)
ON_REGISTERED_MESSAGE(ZYLM_ENABLECONTROLTRANSLATION, &CZynButton::OnEnableTranslation)
ON_REGISTERED_MESSAGE(ZYLM_GET_TOOLTIP_IMAGE_SIZE, &CZynButton::OnGetTooltipImageSize)
ON_REGISTERED_MESSAGE(ZYLM_ON_DRAW_TOOLTIP_IMAGE, &CZynButton::OnDrawTooltipImageMessage)
ON_REGISTERED_MESSAGE(WM_GETTRAITS, &CZynButton::OnGetTraits)
END_MESSAGE_MAP()

CZynButton::CZynButton()
    : useTheme(SystemInfo().m_bControlsVisualManagerStyle), imageEffect(SystemInfo().m_bButtonImageEffect),
      showMnemonics(SystemInfo().m_bShowMnemonics)
{
    for (Images& images : m_images)
        for (CZynImageStrip* strip : {&images.normal, &images.hot, &images.disabled, &images.pressed}) {
            strip->EnableRTLMirror(FALSE);
            strip->EnableAutoScale();
        }
}

CZynButton::~CZynButton()
{
    CZynTooltipFactory::DeleteToolTip(tooltip);
}

BOOL CZynButton::HasVisualStylesManifest()
{
    static const BOOL found = [] {
        HINSTANCE module = AfxFindResourceHandle(MAKEINTRESOURCEW(1), u"24");
        return FindResourceW(module, MAKEINTRESOURCEW(1), MAKEINTRESOURCEW(24)) != nullptr;
    }();
    return found;
}

// --- Becoming a button

BOOL CZynButton::PreCreateWindow(CREATESTRUCT& cs)
{
    DecodeButtonStyle(cs.style);
    cs.style = (cs.style & ~DWORD(isCommandLink ? BS_TYPEMASK | BS_MULTILINE : BS_TYPEMASK)) | BS_OWNERDRAW;
    return CButton::PreCreateWindow(cs);
}

void CZynButton::PreSubclassWindow()
{
    pushed = armed = hot = m_bMouseInside = FALSE; // of the window before, which the mouse never left
    m_bFullTextTooltipPending = TRUE;              // one from a dialog's template isn't sized any more
    HFONT dialogFont = font;
    if (CZynCommonTools::GetParentDialogFont(m_hWnd, dialogFont, FALSE) && dialogFont != font) {
        font = dialogFont;
        OnFontChanged();
    }
    const bool isExisting = (GetStyle() & BS_TYPEMASK) != BS_OWNERDRAW;
    if (isExisting) {
        // The window's own procedure still gets its messages.
        const int check = int(SendMessage(BM_GETCHECK));
        DecodeButtonStyle(GetStyle());
        ModifyStyle(isCommandLink ? BS_TYPEMASK | BS_MULTILINE : BS_TYPEMASK, BS_OWNERDRAW);
        checkState = check != BST_UNCHECKED;
        indeterminate = isThreeState && check == BST_INDETERMINATE;
        if (m_nDisabledSeconds > 0)
            StartTemporaryDisabling();
    }
    CButton::PreSubclassWindow();
}

BOOL CZynButton::DecodeButtonStyle(DWORD style)
{
    const DWORD type = style & BS_TYPEMASK;
    isCheckBox = type == BS_CHECKBOX || type == BS_AUTOCHECKBOX || type == BS_3STATE || type == BS_AUTO3STATE;
    isThreeState = type == BS_3STATE || type == BS_AUTO3STATE;
    isRadio = type == BS_RADIOBUTTON || type == BS_AUTORADIOBUTTON;
    isAuto = type == BS_AUTOCHECKBOX || type == BS_AUTO3STATE || type == BS_AUTORADIOBUTTON;
    isCommandLink = type == BS_COMMANDLINK || type == BS_DEFCOMMANDLINK;
    isDefault = isDefault || type == BS_DEFPUSHBUTTON || type == BS_DEFCOMMANDLINK;
    if (isCommandLink) {
        textAlign = AlignLeft;
        if (m_hWnd) {
            DWORD length = DWORD(SendMessage(BCM_GETNOTELENGTH)) + 1;
            if (length > 1) {
                SendMessage(BCM_GETNOTE, WPARAM(&length), LPARAM(note.GetBuffer(int(length))));
                note.ReleaseBuffer();
            }
        }
        UpdateCommandLinkGlyph();
    }
    if (!IsPushButton() && !(style & BS_PUSHLIKE)) {
        textOnLeft = (style & BS_LEFTTEXT) != 0;
        const DWORD align = style & BS_CENTER;
        textAlign = align == BS_RIGHT ? int(AlignRight) : align == BS_CENTER ? AlignCenter : AlignLeft;
    }
    return TRUE;
}

// --- Images

void CZynButton::ClearImages(Images& images)
{
    for (CZynImageStrip* strip : {&images.normal, &images.hot, &images.disabled, &images.pressed})
        strip->Clear();
}

void CZynButton::CleanUp()
{
    for (Images& images : m_images)
        ClearImages(images);
    m_nGlyph = m_nGlyphDisabled = -1;
    m_nStandardIcon = 0;
    m_sizeImage = CSize(0, 0);
}

void CZynButton::FinishImages(Images& images)
{
    const double scale = CZynCommonTools::GetDpiScale(this);
    if (m_bAutoScaleImage && !CZynSystemInfo::IsPerMonitorDpiAwareV2() && scale != 1)
        for (CZynImageStrip* strip : {&images.normal, &images.hot, &images.disabled, &images.pressed})
            if (strip->GetCount() > 0 && strip->m_sizeImageUnscaled == CSize(0, 0)) // not yet
                strip->Scale(scale, FALSE);
    if (images.normal.GetCount() > 0)
        m_sizeImage = images.normal.GetImageSize();
    if (m_hWnd)
        Invalidate();
}

void CZynButton::SetImage(HICON normal, BOOL autoDestroy, HICON hot, BOOL checked, HICON disabled, BOOL alpha,
                          HICON pressed)
{
    Images& images = m_images[checked ? 1 : 0];
    ClearImages(images);
    m_nGlyph = m_nGlyphDisabled = -1;
    if (!checked)
        m_sizeImage = CSize(0, 0);
    const std::pair<CZynImageStrip*, HICON> all[] = {
        {&images.normal, normal}, {&images.hot, hot}, {&images.disabled, disabled}, {&images.pressed, pressed}};
    for (auto [strip, icon] : all) {
        if (icon && normal) {
            strip->m_sizeImage = CZynCommonTools::GetIconSize(icon);
            strip->m_clrTransparent = alpha ? NoColor : SystemInfo().m_clrBtnFace;
            strip->AddIcon(icon, alpha);
            strip->SetSingleImage(TRUE);
        }
    }
    if (autoDestroy)
        for (auto [strip, icon] : all)
            if (icon)
                ::DestroyIcon(icon);
    if (isCommandLink)
        m_bUserCommandLinkImage = normal != nullptr;
    FinishImages(images);
}

void CZynButton::SetImage(HBITMAP normal, BOOL autoDestroy, HBITMAP hot, BOOL mapColors, BOOL checked, HBITMAP disabled,
                          HBITMAP pressed)
{
    Images& images = m_images[checked ? 1 : 0];
    ClearImages(images);
    m_nGlyph = m_nGlyphDisabled = -1;
    if (!checked)
        m_sizeImage = CSize(0, 0);
    const std::pair<CZynImageStrip*, HBITMAP> all[] = {
        {&images.normal, normal}, {&images.hot, hot}, {&images.disabled, disabled}, {&images.pressed, pressed}};
    for (auto [strip, bitmap] : all) {
        BITMAP info{};
        if (!bitmap || !normal || !::GetObjectW(bitmap, sizeof info, &info))
            continue;
        const bool hasAlpha = info.bmBitsPixel == 32 && SystemInfo().m_bAlphaSupported && !mapColors;
        strip->m_sizeImage = CSize(info.bmWidth, std::abs(info.bmHeight));
        strip->m_clrTransparent = hasAlpha ? NoColor
                                  : mapColors || (info.bmBitsPixel > 8 && info.bmBitsPixel < 32)
                                      ? RGB(192, 192, 192)
                                      : SystemInfo().m_clrBtnFace;
        strip->AddImage(bitmap, TRUE, FALSE, hasAlpha);
        strip->SetSingleImage(TRUE);
    }
    if (autoDestroy)
        for (auto [strip, bitmap] : all)
            if (bitmap)
                ::DeleteObject(bitmap);
    if (isCommandLink)
        m_bUserCommandLinkImage = normal != nullptr;
    FinishImages(images);
}

// Loads SVG, PNG and bitmap resources alike; on a dark look they are inverted as other images of controls are.
BOOL CZynButton::LoadImages(Images& images, const UINT* ids)
{
    int i = 0;
    for (CZynImageStrip* strip : {&images.normal, &images.hot, &images.disabled, &images.pressed}) {
        const UINT id = ids[i++];
        if (id == 0)
            continue;
        if (adaptImages || adaptImagesReload)
            strip->m_pOwner = this;          // always, also on the library's own dialogs
        if (!strip->Load(id, nullptr, TRUE)) // can be loaded again, unlike one that is replaced
            return FALSE;
        strip->SetSingleImage(TRUE);
    }
    return TRUE;
}

void CZynButton::SetImage(UINT normalId, UINT hotId, BOOL checked, UINT disabledId, UINT pressedId)
{
    Images& images = m_images[checked ? 1 : 0];
    ClearImages(images);
    m_nGlyph = m_nGlyphDisabled = -1;
    const UINT ids[] = {normalId, hotId, disabledId, pressedId};
    if (!LoadImages(images, ids))
        ClearImages(images);
    if (isCommandLink) {
        m_bNoCommandLinkGlyph = normalId == 0;
        m_bUserCommandLinkImage = normalId != 0;
    }
    if (!checked)
        m_sizeImage = CSize(0, 0);
    FinishImages(images);
}

void CZynButton::SetImage(UINT normalId, UINT hotId, UINT disabledId, UINT pressedId)
{
    SetImage(normalId, hotId, FALSE, disabledId, pressedId);
}

void CZynButton::SetStdImage(int glyph, int variant, int glyphDisabled, int variantDisabled, int variantHot,
                             int variantPressed)
{
    CleanUp();
    m_nGlyph = glyph;
    m_nVariant = variant;
    m_nGlyphDisabled = glyphDisabled;
    m_nVariantDisabled = variantDisabled;
    m_nVariantHot = variantHot;
    m_nVariantPressed = variantPressed;
    CZynDpiContextScope dpi(this);
    m_sizeImage = CZynGlyphImages::GetSize();
    if (m_hWnd)
        Invalidate();
}

void CZynButton::SetStandardIcon(int kind, BOOL large)
{
    CleanUp();
    if (m_hWnd)
        Invalidate();
    m_nStandardIcon = kind;
    m_bStandardIconLarge = large;
    UpdateStandardIcon();
}

void CZynButton::UpdateStandardIcon()
{
    if (m_nStandardIcon == 0)
        return;
    const int kind = m_nStandardIcon;
    const BOOL autoScale = m_bAutoScaleImage;
    m_bAutoScaleImage = FALSE; // the icon has the window's resolution already
    SetImage(CZynCommonTools::GetStandardIcon(this, UINT_PTR(kind), m_bStandardIconLarge), FALSE);
    m_bAutoScaleImage = autoScale;
    m_nStandardIcon = kind;
}

void CZynButton::EnableImageAutoScale()
{
    if (m_bAutoScaleImage)
        return;
    m_bAutoScaleImage = TRUE;
    for (Images& images : m_images)
        FinishImages(images);
    if (m_images[0].normal.GetCount() > 0)
        m_sizeImage = m_images[0].normal.GetImageSize();
}

CSize CZynButton::GetImageSize()
{
    if (m_bAutoScaleImage && CZynSystemInfo::IsPerMonitorDpiAwareV2() && m_nStandardIcon == 0) {
        CPoint size = CZynCommonTools::ScalePointByDpi(m_sizeImage.cx, m_sizeImage.cy, this);
        return CSize(size.x, size.y);
    }
    return m_sizeImage;
}

void CZynButton::UpdateCommandLinkGlyph()
{
    if (!isCommandLink || m_bUserCommandLinkImage || m_bNoCommandLinkGlyph)
        return;
    CZynImageStrip all;
    all.EnableRTLMirror(FALSE);
    all.m_sizeImage = CSize(16, 16);
    if (!all.Load(shield ? IDR_STANDARD_ICONS : IDR_EXPLORER_GLYPHS))
        return;
    all.Resize(CSize(CZynCommonTools::ScalePointByDpi(16, 16, this)), FALSE);
    if (!shield && (GetExStyle() & WS_EX_LAYOUTRTL)) // the arrow points to the text
        all.Mirror();
    for (Images& images : m_images)
        ClearImages(images);

    CZynVisualManager* vm = CZynVisualManager::GetInstance();
    auto take = [&](CZynImageStrip& strip, COLORREF color) {
        CZynImageStrip colored;
        all.CopyTo(colored);
        if (!shield)
            colored.AdaptColors(RGB(0, 0, 0), color);
        strip.m_sizeImage = colored.GetImageSize();
        strip.AddImageFrom(colored, shield ? 2 : 1);
    };
    take(m_images[0].normal, vm->GetLinkButtonColor(this, FALSE, FALSE));
    if (!shield) {
        take(m_images[0].pressed, vm->GetLinkButtonColor(this, TRUE, TRUE));
        take(m_images[0].hot, vm->GetLinkButtonColor(this, TRUE, FALSE));
    }
    m_sizeImage = m_images[0].normal.GetImageSize();
}

// --- Texts and size

void CZynButton::SetShowText(BOOL show, BOOL redraw)
{
    showText = show;
    if (redraw && m_hWnd)
        RedrawWindow();
}

void CZynButton::SetNote(LPCTSTR newNote)
{
    const CString text = newNote;
    const auto align = text.IsEmpty() && !isCommandLink ? AlignCenter : AlignLeft;
    if (note == text && textAlign == align)
        return;
    note = text;
    textAlign = align;
    if (m_hWnd)
        RedrawWindow();
}

int CZynButton::GetHorizontalMargin()
{
    return CZynCommonTools::ScaleByDpi(10, this);
}

int CZynButton::GetVerticalMargin()
{
    return CZynCommonTools::ScaleByDpi(5, this);
}

CSize CZynButton::GetCheckSize()
{
    CZynDpiContextScope dpi(this);
    CZynVisualManager* vm = CZynVisualManager::GetInstance();
    if (expandoLook)
        return IsThemed() ? vm->GetExpandoButtonSize() : vm->CZynVisualManager::GetExpandoButtonSize();
    return IsThemed() ? vm->GetCheckBoxSize() : vm->CZynVisualManager::GetCheckBoxSize();
}

HFONT CZynButton::SelectFont(CDC* dc)
{
    const HFONT before = font;
    CZynCommonTools::ValidateFont(font);
    if (before && !font)
        OnFontChanged();
    return HFONT(::SelectObject(dc->GetSafeHdc(), font ? font : HFONT(*CZynCommonTools::GetWindowFont(this))));
}

CSize CZynButton::SizeToContent(BOOL calcOnly)
{
    if (!m_hWnd)
        return CSize(0, 0);
    CString text;
    if (showText) {
        GetWindowText(text);
        if (translate)
            GetUILanguageManager()->TranslateString(text, CZynUILanguageManager::CommandLabel);
        CZynCommonTools::RemoveAmpersands(text);
    }
    CRect client;
    GetClientRect(client);
    const int H = GetHorizontalMargin(), V = GetVerticalMargin();
    CClientDC dc(this);
    const HFONT oldFont = SelectFont(&dc);
    CSize textSize(0, 0);
    if (!note.IsEmpty()) {
        if (text.IsEmpty())
            text = u" ";
        CRect noteRect = client;
        dc.DrawText(note, noteRect, DT_CALCRECT | DT_WORDBREAK | DT_NOPREFIX);
        dc.SelectObject(CZynCommonTools::GetLargeFont(this, TRUE));
        const CSize caption = dc.GetTextExtent(text);
        textSize = CSize(std::max(caption.cx, LONG(noteRect.Width())), caption.cy + V + noteRect.Height());
    } else if (text.Find(u'\n') >= 0) {
        CRect rect = client;
        dc.DrawText(text, rect, DT_CALCRECT);
        textSize = rect.Size();
    } else if (!text.IsEmpty()) {
        textSize = dc.GetTextExtent(text);
    }
    ::SelectObject(dc, oldFont);

    const CSize image = GetImageSize();
    const bool hasBox = !IsPushButton() && !(GetStyle() & BS_PUSHLIKE);
    CSize size;
    if (hasBox && image == CSize(0, 0))
        size = CSize(textSize.cx, textSize.cy + 2 * V);
    else if (imageOnTop)
        size = CSize(std::max(image.cx, textSize.cx) + H + (text.IsEmpty() ? 0 : H),
                     image.cy + 2 * V + textSize.cy + (textSize.cy ? V : 0));
    else
        size = CSize(H + image.cx + textSize.cx + (text.IsEmpty() ? 0 : H), std::max(image.cy, textSize.cy) + 2 * V);
    if (hasBox) {
        const CSize box = GetCheckSize();
        size.cx += box.cx + H;
        size.cy = std::max(size.cy, box.cy);
    }
    if (!calcOnly)
        SetWindowPos(nullptr, 0, 0, size.cx, size.cy, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
    return size;
}

int CZynButton::GetContentHeight()
{
    if (!m_hWnd)
        return -1;
    if (contentBottom <= 0) {
        CRect client;
        GetClientRect(client);
        const int border = CZynCommonTools::ScaleByDpi(2, this); // as OnDraw keeps it free
        client.DeflateRect(border, border);
        CClientDC dc(this);
        m_bMeasuring = TRUE;
        OnDrawContent(&dc, client, 0);
        m_bMeasuring = FALSE;
    }
    return contentBottom + GetVerticalMargin();
}

// --- Changes around it

int CZynButton::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CButton::OnCreate(createStruct) == -1)
        return -1;
    if (isCommandLink)
        UpdateCommandLinkGlyph();
    if (m_nDisabledSeconds > 0 && IsWindowEnabled())
        StartTemporaryDisabling();
    return 0;
}

void CZynButton::OnDestroy()
{
    CZynTooltipFactory::DeleteToolTip(tooltip);
    CButton::OnDestroy();
    font = nullptr;
    OnFontChanged();
}

LRESULT CZynButton::OnDpiChangedAfterParent(WPARAM, LPARAM)
{
    Default();
    UpdateStandardIcon();
    if (m_nGlyph >= 0) {
        CZynDpiContextScope dpi(this);
        m_sizeImage = CZynGlyphImages::GetSize();
    }
    UpdateCommandLinkGlyph();
    RedrawWindow();
    return 0;
}

void CZynButton::OnSysColorChange()
{
    CButton::OnSysColorChange();
    PostMessage(ZYLM_CHANGEVISUALMANAGER);
}

LRESULT CZynButton::OnChangeVisualManager(WPARAM, LPARAM)
{
    UpdateCommandLinkGlyph();
    if (adaptImages || adaptImagesReload) {
        for (Images& images : m_images) {
            for (CZynImageStrip* strip : {&images.normal, &images.hot, &images.disabled, &images.pressed})
                if (strip->GetCount() > 0)
                    strip->Reload();
            FinishImages(images);
        }
    }
    RedrawWindow();
    return 0;
}

LRESULT CZynButton::OnSetVisualManagerMode(WPARAM wParam, LPARAM)
{
    useTheme = BOOL(wParam);
    return 0;
}

LRESULT CZynButton::OnSetGlass(WPARAM wParam, LPARAM)
{
    onGlass = BOOL(wParam);
    return 0;
}

LRESULT CZynButton::OnSetBackstageMode(WPARAM, LPARAM)
{
    backstageMode = TRUE;
    return 0;
}

LRESULT CZynButton::OnChangeUnderline(WPARAM wParam, LPARAM lParam)
{
    if (showMnemonics != (wParam != 0)) {
        showMnemonics = wParam != 0;
        if (lParam)
            RedrawWindow();
    }
    return 0;
}

LRESULT CZynButton::OnEnableTranslation(WPARAM wParam, LPARAM)
{
    translate = BOOL(wParam);
    RedrawWindow();
    return 0;
}

LRESULT CZynButton::OnSetFont(WPARAM wParam, LPARAM lParam)
{
    font = HFONT(wParam);
    OnFontChanged();
    if (LOWORD(lParam))
        RedrawWindow();
    return 0;
}

// --- What others set and ask by message

LRESULT CZynButton::OnSetImage(WPARAM wParam, LPARAM lParam)
{
    if (wParam == IMAGE_BITMAP)
        SetImage(HBITMAP(lParam), FALSE);
    else if (wParam == IMAGE_ICON)
        SetImage(HICON(lParam), FALSE, nullptr, FALSE, nullptr, FALSE);
    return 0;
}

LRESULT CZynButton::OnGetImage(WPARAM wParam, LPARAM)
{
    CZynImageStrip& strip = m_images[0].normal;
    if (strip.GetCount() == 0)
        return 0;
    return wParam == IMAGE_BITMAP ? LRESULT(HBITMAP(strip.m_hbmImageWell))
           : wParam == IMAGE_ICON ? LRESULT(strip.ExtractIcon(0))
                                  : 0;
}

LRESULT CZynButton::OnSetNote(WPARAM, LPARAM lParam)
{
    if (!isCommandLink)
        return FALSE;
    note = LPCTSTR(lParam);
    RedrawWindow();
    return TRUE;
}

LRESULT CZynButton::OnGetNote(WPARAM wParam, LPARAM lParam)
{
    auto* size = reinterpret_cast<DWORD*>(wParam);
    if (!isCommandLink || !size)
        return FALSE;
    const DWORD needed = DWORD(note.GetLength()) + 1;
    if (*size < needed || !lParam) {
        *size = needed;
        ::SetLastError(ERROR_INSUFFICIENT_BUFFER);
        return FALSE;
    }
    CZynCommonTools::CopyString(reinterpret_cast<LPWSTR>(lParam), int(*size), note);
    return TRUE;
}

LRESULT CZynButton::OnSetShield(WPARAM, LPARAM lParam)
{
    if (!isCommandLink)
        return FALSE;
    shield = lParam != 0;
    m_bUserCommandLinkImage = m_bNoCommandLinkGlyph = FALSE;
    UpdateCommandLinkGlyph();
    RedrawWindow();
    return TRUE;
}
