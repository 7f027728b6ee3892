#include "controls/ZynURLLinkButton.h"

#include "bars/toolbars/MenuKeys.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynUILanguageManager.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynGdiPainter.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynURLLinkButton, CZynButton)

BEGIN_MESSAGE_MAP(CZynURLLinkButton, CZynButton)
ON_CONTROL_REFLECT_EX(BN_CLICKED, &CZynURLLinkButton::OnClicked)
ON_MESSAGE(WM_SETFONT, &CZynURLLinkButton::OnSetFont)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynURLLinkButton::OnDpiChanged)
ON_REGISTERED_MESSAGE(ZYLM_ENABLECONTROLTRANSLATION, &CZynURLLinkButton::OnEnableTranslation)
ON_REGISTERED_MESSAGE(ZYLM_AFTER_CHANGE_UI_LANGUAGE, &CZynURLLinkButton::OnChangeLanguage)
END_MESSAGE_MAP()

CZynURLLinkButton::CZynURLLinkButton()
{
    borderStyle = BorderNone;
    pressedOffset = CSize(0, 0);
    transparent = TRUE;
    textAlign = AlignLeft;
    SetMouseCursorHand();
}

void CZynURLLinkButton::SetColors(COLORREF normalColor, COLORREF hotColor)
{
    linkColor = normalColor;
    linkColorHot = hotColor;
    if (m_hWnd)
        Invalidate();
}

CString CZynURLLinkButton::GetCaptionText()
{
    CString text;
    GetWindowText(text);
    if (translate)
        GetUILanguageManager()->TranslateString(text, CZynUILanguageManager::ControlValue, this);
    return text;
}

// --- Address

// The text of a button may come from anywhere, and the shell would run a program just as well.
CString CZynURLLinkButton::GetAddress()
{
    CString address = url;
    if (address.IsEmpty())
        GetWindowText(address);
    address = urlPrefix + address;
    address.Trim();
    CString lower(address);
    lower.MakeLower();
    if (lower.Left(4) == u"www.")
        return u"https://" + address;
    for (LPCTSTR scheme : {u"https://", u"http://", u"mailto:"})
        if (lower.Find(scheme) == 0)
            return address;
    return {};
}

BOOL CZynURLLinkButton::OnClicked()
{
    if (!IsWindowEnabled())
        return TRUE;
    if (!noNavigation) {
        CWaitCursor wait;
        const CString address = GetAddress();
        if (address.IsEmpty())
            ::MessageBeep(MB_ICONWARNING);
        else
            ::ShellExecuteW(nullptr, nullptr, address, nullptr, nullptr, SW_HIDE);
    }
    hot = FALSE;
    Invalidate();
    return !noNavigation;
}

BOOL CZynURLLinkButton::PreTranslateMessage(MSG* msg)
{
    const BOOL isKey = msg->message == WM_KEYDOWN || msg->message == WM_KEYUP;
    if (noNavigation || !isKey || (msg->wParam != VK_SPACE && msg->wParam != VK_RETURN))
        return CZynButton::PreTranslateMessage(msg);
    if (msg->message == WM_KEYDOWN && AreKeysForMenu(m_hWnd))
        return CZynButton::PreTranslateMessage(msg);
    if (msg->message == WM_KEYDOWN)
        returnHeld = msg->wParam == VK_RETURN;
    else if (msg->wParam == VK_RETURN && std::exchange(returnHeld, FALSE)) // not that of a menu or dialog before
        OnClicked();
    return TRUE;
}

// --- Look

void CZynURLLinkButton::OnFontChanged()
{
    underlineFont.DeleteObject(); // the next painting makes it: this window may be going
}

CFont* CZynURLLinkButton::GetUnderlineFont()
{
    if (!underlineFont.GetSafeHandle())
        MakeUnderlineFont();
    return underlineFont.GetSafeHandle() ? &underlineFont : CZynCommonTools::GetDefaultGuiUnderlineFont(this);
}

void CZynURLLinkButton::MakeUnderlineFont()
{
    CZynCommonTools::ValidateFont(font);
    CFont* own = font ? CFont::FromHandle(font) : CZynCommonTools::GetWindowFont(this);
    LOGFONT data{};
    if (!own || !own->GetLogFont(&data))
        return;
    data.lfUnderline = TRUE;
    underlineFont.CreateFontIndirect(&data);
}

LRESULT CZynURLLinkButton::OnSetFont(WPARAM wParam, LPARAM lParam)
{
    const LRESULT result = CZynButton::OnSetFont(wParam, lParam);
    OnFontChanged();
    return result;
}

void CZynURLLinkButton::OnDrawContent(CDC* dc, CRect rect, UINT)
{
    CZynVisualManager& theme = *CZynVisualManager::GetInstance();
    const BOOL isUnderlined = alwaysUnderline || hot || (!drawFocus && ::GetFocus() == m_hWnd);
    COLORREF color = hot && linkColorHot != NoColor ? linkColorHot : linkColor;
    if (color == NoColor || !IsWindowEnabled())
        color = useLinkColors ? theme.GetUrlLinkColor(this, hot) : theme.GetWindowTextColor();
    if (!onGlass && (keepsReadable || linkColor == NoColor || !IsWindowEnabled()))
        color = ReadableColor(dc, rect, color, IsWindowEnabled() ? ReadableContrast : DisabledContrast);
    UINT format = DT_WORDBREAK;
    if (!multiLine) // over the inner margin, too: in a control as high as its text the underline would be cut off
        format = DT_SINGLELINE | DT_VCENTER | DT_NOCLIP |
                 (textAlign == AlignRight    ? DT_RIGHT
                  : textAlign == AlignCenter ? DT_CENTER
                                             : DT_LEFT);
    const int saved = dc->SaveDC();
    SelectFont(dc);
    if (isUnderlined)
        dc->SelectObject(GetUnderlineFont());
    dc->SetBkMode(TRANSPARENT);
    if (onGlass) {
        theme.DrawControlText(dc, GetCaptionText(), rect, format, 6, color);
    } else {
        dc->SetTextColor(color);
        dc->DrawText(GetCaptionText(), rect, format);
    }
    dc->RestoreDC(saved);
}

void CZynURLLinkButton::OnDrawFocusRect(CDC* dc, CRect rect)
{
    if (onGlass)
        CZynGdiPainter(*dc).DrawDottedRect(rect, RGB(127, 127, 127));
    else
        dc->DrawFocusRect(rect);
}

CSize CZynURLLinkButton::SizeToText(BOOL keepVerticalCentre, BOOL keepHorizontalCentre)
{
    autoSizeFlags =
        Sized | (keepVerticalCentre ? KeepVerticalCentre : 0) | (keepHorizontalCentre ? KeepHorizontalCentre : 0);
    if (GetImageSize() != CSize(0, 0))
        return SizeToContent();
    CRect text(0, 0, 0, 0), window;
    {
        CClientDC dc(this);
        CFont* old = dc.SelectObject(GetUnderlineFont());
        dc.DrawText(GetCaptionText(), text, DT_CALCRECT | DT_SINGLELINE);
        dc.SelectObject(old);
    }
    const int margin = CZynCommonTools::ScaleByDpi(3, this);
    text.InflateRect(margin, margin);
    GetWindowRect(window);
    if (CWnd* parent = GetParent())
        parent->ScreenToClient(window);
    if (keepHorizontalCentre)
        window.left += (window.Width() - text.Width()) / 2;
    if (keepVerticalCentre)
        window.top += (window.Height() - text.Height()) / 2;
    SetWindowPos(nullptr, window.left, window.top, text.Width(), text.Height(), SWP_NOZORDER | SWP_NOACTIVATE);
    return text.Size();
}

LRESULT CZynURLLinkButton::OnDpiChanged(WPARAM wParam, LPARAM lParam)
{
    const LRESULT result = OnDpiChangedAfterParent(wParam, lParam);
    OnFontChanged();
    SizeAgain();
    return result;
}

void CZynURLLinkButton::SizeAgain()
{
    if (autoSizeFlags)
        SizeToText((autoSizeFlags & KeepVerticalCentre) != 0, (autoSizeFlags & KeepHorizontalCentre) != 0);
}

LRESULT CZynURLLinkButton::OnEnableTranslation(WPARAM wParam, LPARAM lParam)
{
    const LRESULT result = CZynButton::OnEnableTranslation(wParam, lParam);
    SizeAgain();
    return result;
}

LRESULT CZynURLLinkButton::OnChangeLanguage(WPARAM, LPARAM)
{
    SizeAgain();
    Invalidate();
    return 0;
}
