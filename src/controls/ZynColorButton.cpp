/*
 * Shows a colour on a button and drops a palette from it to pick another. A click, Space, Down or
 * Return opens a new popup, which is set up from the button's stored colours, texts and selection.
 * The choice comes back through UpdateColor, which stores it, repaints and notifies the parent as
 * a click would. Button and popup remember each other by window handle, since either can be gone
 * before the other, and they check the handle before using it.
 */
#include "controls/ZynColorButton.h"

#include "controls/MousePress.h"
#include "controls/ZynColorPopup.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "dialogs/ZynColorDialog.h"
#include "drawing/ZynGlyphImages.h"

IMPLEMENT_DYNCREATE(CZynColorButton, CZynButton)

BEGIN_MESSAGE_MAP(CZynColorButton, CZynButton)
ON_WM_KEYDOWN()
ON_WM_GETDLGCODE()
ON_WM_LBUTTONDOWN()
END_MESSAGE_MAP()

namespace
{

class ButtonPopup : public CColorPopup
{
public:
    explicit ButtonPopup(CZynColorButton& button) : m_hwndButton(button.m_hWnd) {}

    CWnd* GetOwnerItemRect(CRect& rect) const override // the palette doesn't cover it
    {
        CZynColorButton* const button = GetButton();
        if (button)
            button->GetWindowRect(rect);
        return button;
    }

protected:
    void OnColorChosen() override { Choose(FALSE); }
    void OnOtherColor() override { Choose(TRUE); }
    BOOL OnDrawCell(CDC* dc, CRect rect, COLORREF color, BOOL automatic, BOOL selected) override
    {
        CZynColorButton* const button = GetButton();
        return button && button->OnDrawColorBox(dc, rect, color, automatic, selected);
    }

private:
    // Null once the button is destroyed: FromHandlePermanent finds only windows with a lasting MFC
    // object and makes no temporary wrapper.
    CZynColorButton* GetButton() const
    {
        return DYNAMIC_DOWNCAST(CZynColorButton, CWnd::FromHandlePermanent(m_hwndButton));
    }
    void Choose(BOOL other)
    {
        // The handle and the colour go into locals first, because after DestroyWindow no member of
        // this object may be touched.
        const HWND hwnd = m_hwndButton;
        COLORREF color = m_wndColorBar.GetColor();
        DestroyWindow(); // and this object
        auto* const button = DYNAMIC_DOWNCAST(CZynColorButton, CWnd::FromHandlePermanent(hwnd));
        // Cancelling the dialog ends here, so the parent hears nothing. The handle is tested again
        // because the button may be destroyed while the dialog is open.
        if (!button || (other && !button->OpenColorDialog(color, color)) || !::IsWindow(hwnd))
            return;
        button->UpdateColor(color);
    }

    HWND m_hwndButton;
};

}

// Tells the parent nothing, so code can set a colour without causing a notification; a choice by
// the user goes through UpdateColor.
void CZynColorButton::SetColor(COLORREF color)
{
    m_clr = color;
    if (GetSafeHwnd())
        Invalidate(FALSE);
}

void CZynColorButton::EnableAutomaticButton(LPCTSTR text, COLORREF color)
{
    m_strAutomatic = text;
    m_clrAutomatic = color;
    if (m_hWnd)
        Invalidate(); // it may be the one that is shown
}

void CZynColorButton::SetColors(const std::vector<COLORREF>& colors, int columns)
{
    m_colors = colors;
    m_nColumns = columns;
}

// The colour is stored before the message goes out, so the parent's handler already reads the new
// one from GetColor. The handler runs inside SendMessage and may destroy the button, so no member
// is used afterwards.
void CZynColorButton::UpdateColor(COLORREF color)
{
    SetColor(color);
    if (CWnd* parent = GetParent())
        parent->SendMessage(WM_COMMAND, MAKEWPARAM(GetDlgCtrlID(), BN_CLICKED), LPARAM(m_hWnd));
}

BOOL CZynColorButton::OpenColorDialog(COLORREF initialColor, COLORREF& color)
{
    return CZynColorDialog::AskForColor(initialColor, color, this);
}

void CZynColorButton::OpenColorPopup()
{
    auto* const popup = new ButtonPopup(*this);
    CColorPopup::PaletteBar& bar = popup->m_wndColorBar;
    bar.m_colors = m_colors;
    bar.m_nColumns = m_nColumns;
    if (!m_strAutomatic.IsEmpty())
        bar.EnableAutomaticButton(m_strAutomatic, m_clrAutomatic);
    if (!m_strOther.IsEmpty())
        bar.EnableOtherButton(m_strOther);
    bar.SetColor(m_clr);
    CRect rect;
    GetWindowRect(rect);
    // The palette hangs from the lower left corner, or from the lower right one in a right-to-left
    // layout.
    if (popup->Create(this, CZynCommonTools::IsWindowRTL(this) ? rect.right : rect.left, rect.bottom, nullptr))
        m_hwndPopup = popup->m_hWnd;
}

void CZynColorButton::OnDrawContent(CDC* dc, CRect rect, UINT state)
{
    // With no scaling, a rectangle 100 wide and an arrow 9 wide, the arrow takes 87 to 96 and the
    // colour box 4 to 83.
    rect.DeflateRect(CZynCommonTools::ScaleByDpi(4, this), CZynCommonTools::ScaleByDpi(4, this));
    CRect arrow = rect;
    arrow.left = arrow.right - CZynGlyphImages::GetSize().cx;
    rect.right = arrow.left - CZynCommonTools::ScaleByDpi(4, this);
    const COLORREF color = m_clr == NoColor ? m_clrAutomatic : m_clr;
    const BOOL isDisabled = (state & ODS_DISABLED) != 0;
    // An override that returns TRUE replaces both fill and frame. Otherwise a disabled button, or
    // one with neither a chosen nor an automatic colour, shows the frame alone.
    if (!OnDrawColorBox(dc, rect, color, m_clr == NoColor, FALSE)) {
        if (color != NoColor && !isDisabled)
            dc->FillSolidRect(rect, color);
        dc->Draw3dRect(rect, SystemInfo().m_clrBarShadow, SystemInfo().m_clrBarShadow);
    }
    const int variant =
        isDisabled ? int(CZynGlyphImages::Gray) : CZynGlyphImages::VariantForText(GetContentColor(state));
    CZynGlyphImages::DrawCentered(dc, CZynGlyphImages::Down, arrow, variant);
}

void CZynColorButton::OnKeyDown(UINT key, UINT repeat, UINT flags)
{
    if (key == VK_SPACE || key == VK_DOWN)
        OpenColorPopup();
    else
        CZynButton::OnKeyDown(key, repeat, flags);
}

// A dialog would tell its owner of a choice that nobody has made.
BOOL CZynColorButton::PreTranslateMessage(MSG* msg)
{
    // While a popup menu is active, Return is left to the base class unless this button sits in
    // that menu.
    const BOOL isFree = !CZynPopupMenu::GetActiveMenu() || CZynCommonTools::IsInActivePopupMenu(this);
    if (msg->message == WM_KEYDOWN && msg->wParam == VK_RETURN && isFree) {
        OpenColorPopup();
        return TRUE;
    }
    return CZynButton::PreTranslateMessage(msg);
}

// A dialog would go on to the next control with the Down key.
UINT CZynColorButton::OnGetDlgCode()
{
    return CZynButton::OnGetDlgCode() | DLGC_WANTARROWS;
}

void CZynColorButton::OnLButtonDown(UINT, CPoint)
{
    // A press while the palette is open closes it and stops there; going on would open it again at
    // once.
    if (::IsWindow(m_hwndPopup)) {
        ::SendMessageW(m_hwndPopup, WM_CLOSE, 0, 0);
        return;
    }
    if (!TakeFocusByMouse(this))
        return;
    ReleaseMouseCapture(); // a drag from here into the palette chooses there
    OpenColorPopup();
}
