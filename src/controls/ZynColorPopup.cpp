#include "controls/ZynColorPopup.h"

#include "core/KeyAsShown.h"

IMPLEMENT_DYNAMIC(CColorPopup, CZynPopupMenu)

BEGIN_MESSAGE_MAP(CColorPopup, CZynPopupMenu)
ON_WM_CREATE()
ON_WM_KEYDOWN()
END_MESSAGE_MAP()

namespace
{

enum : UINT { ColorChosen = 1, OtherColor }; // commands that the bar sends to its popup

}

BOOL CColorPopup::PaletteBar::Create(CWnd* parent, DWORD style, UINT)
{
    CPalette palette;
    if (!m_colors.empty()) {
        std::vector<BYTE> buffer(sizeof(LOGPALETTE) + m_colors.size() * sizeof(PALETTEENTRY));
        auto* logPalette = reinterpret_cast<LOGPALETTE*>(buffer.data());
        logPalette->palVersion = 0x300;
        logPalette->palNumEntries = WORD(m_colors.size());
        for (size_t i = 0; i < m_colors.size(); ++i)
            logPalette->palPalEntry[i] = {GetRValue(m_colors[i]), GetGValue(m_colors[i]), GetBValue(m_colors[i]), 0};
        palette.CreatePalette(logPalette);
    }
    if (!CreateControl(parent, CRect(0, 0, 0, 0), ColorChosen, m_nColumns, m_colors.empty() ? nullptr : &palette))
        return FALSE;
    ModifyStyle(TBSTYLE_TRANSPARENT, 0); // a menu has nothing behind it
    if (!(style & WS_VISIBLE))
        ShowWindow(SW_HIDE); // the menu shows it when it has unfolded
    return TRUE;
}

// The dialog would end the menu, and the bar with it; so the popup goes first.
BOOL CColorPopup::PaletteBar::OpenColorDialog(COLORREF, COLORREF&)
{
    GetParent()->PostMessage(WM_COMMAND, OtherColor);
    return FALSE;
}

BOOL CColorPopup::PaletteBar::OnDrawColorCell(CDC* dc, CRect rect, COLORREF clr, BOOL automatic, BOOL selected)
{
    auto* popup = dynamic_cast<CColorPopup*>(GetParent());
    return popup && popup->OnDrawCell(dc, rect, clr, automatic, selected);
}

// Buttons that are customized don't work.
int CColorPopup::OnCreate(LPCREATESTRUCT createStruct)
{
    return CZynToolBar::m_bCustomizeMode && !m_bInCustomizeMode ? -1 : CZynPopupMenu::OnCreate(createStruct);
}

BOOL CColorPopup::InitMenuBar()
{
    const BOOL result = CZynPopupMenu::InitMenuBar();
    if (m_wndColorBar.GetSafeHwnd())
        m_wndColorBar.SetOwner(this); // its commands are choices
    return result;
}

BOOL CColorPopup::OnCommand(WPARAM wParam, LPARAM)
{
    if (LOWORD(wParam) == OtherColor)
        OnOtherColor();
    else
        OnColorChosen();
    return TRUE;
}

void CColorPopup::OnKeyDown(UINT key, UINT repeat, UINT flags)
{
    if (key == VK_LEFT || key == VK_RIGHT) // to other colours, not to other menus
        m_wndColorBar.OnKey(KeyAsShown(*this, key));
    else
        CZynPopupMenu::OnKeyDown(key, repeat, flags);
}
