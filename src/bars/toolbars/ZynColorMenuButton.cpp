#include "bars/toolbars/ZynColorMenuButton.h"

#include <algorithm>
#include <map>

#include "controls/ZynColorBar.h"
#include "core/ZynCommandManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "core/ZynXmlDocument.h"
#include "graphics/ZynColor.h"
#include "menus/ZynPopupMenu.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CZynColorMenuButton, CZynToolbarMenuButton, VERSIONABLE_SCHEMA | 1)

const UINT ZYLTOOLBAR__GETDOCUMENTCOLORS = ::RegisterWindowMessageW(u"ZYLTOOLBAR__GETDOCUMENTCOLORS");

namespace
{

constexpr COLORREF Automatic = COLORREF(-1);
constexpr int NamedColumns = 14;
constexpr int MaxColors = 4096;

std::map<UINT, COLORREF>& ColorsOfCommands()
{
    static std::map<UINT, COLORREF> colors;
    return colors;
}

// --- The palette that drops from the button

enum : UINT { ColorChosen = 1, OtherColor }; // commands that the bar sends to its popup

class PaletteBar : public CZynColorBar
{
public:
    BOOL Create(CWnd* pParent, DWORD dwStyle, UINT) override
    {
        CPalette palette;
        if (!m_colors.empty()) {
            std::vector<BYTE> buffer(sizeof(LOGPALETTE) + m_colors.size() * sizeof(PALETTEENTRY));
            auto* pPalette = reinterpret_cast<LOGPALETTE*>(buffer.data());
            pPalette->palVersion = 0x300;
            pPalette->palNumEntries = WORD(m_colors.size());
            for (size_t i = 0; i < m_colors.size(); ++i)
                pPalette->palPalEntry[i] = {GetRValue(m_colors[i]), GetGValue(m_colors[i]), GetBValue(m_colors[i]), 0};
            palette.CreatePalette(pPalette);
        }
        if (!CreateControl(pParent, CRect(0, 0, 0, 0), ColorChosen, m_nColumns, m_colors.empty() ? nullptr : &palette))
            return FALSE;
        ModifyStyle(TBSTYLE_TRANSPARENT, 0); // a menu has nothing behind it
        if (!(dwStyle & WS_VISIBLE))
            ShowWindow(SW_HIDE); // the menu shows it when it has unfolded
        return TRUE;
    }

    // The dialog would end the menu, and the bar with it; so the popup goes first.
    BOOL OpenColorDialog(COLORREF, COLORREF&) override
    {
        GetParent()->PostMessage(WM_COMMAND, OtherColor);
        return FALSE;
    }

    std::vector<COLORREF> m_colors;
    int m_nColumns = -1;
};

class CColorPopup : public CZynPopupMenu
{
    DECLARE_DYNAMIC(CColorPopup)

public:
    CZynPopupMenuBar* GetMenuBar() override { return &m_wndColorBar; }

    PaletteBar m_wndColorBar;

protected:
    BOOL InitMenuBar() override
    {
        const BOOL bResult = CZynPopupMenu::InitMenuBar();
        if (m_wndColorBar.GetSafeHwnd())
            m_wndColorBar.SetOwner(this); // its commands are choices
        return bResult;
    }
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
};

IMPLEMENT_DYNAMIC(CColorPopup, CZynPopupMenu)

BOOL CColorPopup::OnCommand(WPARAM wParam, LPARAM)
{
    auto* pButton = DYNAMIC_DOWNCAST(CZynColorMenuButton, m_pParentButton);
    if (!pButton)
        return TRUE;
    CWnd* pBar = pButton->m_pWndParent;
    const HWND hwndBar = AfxGetSafeHwnd(pBar);
    const UINT nID = pButton->m_nID;
    CWnd* pOwner = GetMenuOwner();
    const HWND hwndOwner = AfxGetSafeHwnd(pOwner);
    COLORREF clr = m_wndColorBar.GetColor();
    // An item of a menu goes together with its menu.
    const bool bInMenu = DYNAMIC_DOWNCAST(CZynPopupMenuBar, pBar) != nullptr;
    const auto isThere = [&] {
        auto* pToolBar = ::IsWindow(hwndBar) ? DYNAMIC_DOWNCAST(CZynToolBar, CWnd::FromHandle(hwndBar)) : nullptr;
        return pToolBar && pToolBar->ButtonToIndex(pButton) >= 0;
    };

    if (LOWORD(wParam) == OtherColor) {
        const COLORREF clrInitial = clr == Automatic ? pButton->GetAutomaticColor() : clr;
        CZynColorMenuButton deputy; // for the button, should it go
        if (bInMenu)
            deputy.CopyFrom(*pButton);
        DestroyWindow();
        if (!bInMenu && !isThere())
            return TRUE;
        if ((bInMenu ? &deputy : pButton)->OpenColorDialog(clrInitial, clr) != IDOK)
            return TRUE;
        if (bInMenu)
            deputy.SetColor(clr);
        else if (isThere())
            pButton->SetColor(clr);
    } else {
        pButton->SetColor(clr);
        DestroyWindow();
    }
    if (::IsWindow(hwndOwner))
        ::PostMessageW(hwndOwner, WM_COMMAND, nID, 0);
    return TRUE;
}

}

CZynColorMenuButton::CZynColorMenuButton(UINT nID, LPCTSTR lpszText, int nImage)
    : CZynToolbarMenuButton(nID, nullptr, nImage < 0 ? GetCmdImage(nID) : nImage, lpszText),
      m_clr(GetColorOfCommand(nID))
{
}

CZynPopupMenu* CZynColorMenuButton::CreatePopupMenu(CZynPopupMenu*)
{
    auto* pPopup = new CColorPopup;
    PaletteBar& bar = pPopup->m_wndColorBar;
    bar.m_colors = m_colors;
    bar.m_nColumns = m_nColumns;
    if (m_bAutomatic)
        bar.EnableAutomaticButton(m_strAutomatic, m_clrAutomatic);
    if (m_bOther)
        bar.EnableOtherButton(m_strOther);
    CFrameWnd* pFrame = AfxGetSafeHwnd(m_pWndParent) ? m_pWndParent->GetTopLevelFrame() : nullptr;
    if (m_bDocumentColors && pFrame) {
        CList<COLORREF, COLORREF> list;
        pFrame->SendMessage(ZYLTOOLBAR__GETDOCUMENTCOLORS, m_nID, LPARAM(&list));
        std::vector<COLORREF> colors;
        for (POSITION pos = list.GetHeadPosition(); pos;)
            colors.push_back(list.GetNext(pos));
        bar.SetDocumentColors(m_strDocumentColors, colors);
    }
    bar.SetColor(m_clr);
    return pPopup;
}

int CZynColorMenuButton::OpenColorDialog(COLORREF clrInitial, COLORREF& clr)
{
    CColorDialog dialog(clrInitial, CC_FULLOPEN | CC_ANYCOLOR, AfxGetMainWnd());
    if (dialog.DoModal() != IDOK)
        return 0;
    clr = dialog.GetColor();
    return IDOK;
}

// --- The colour

COLORREF CZynColorMenuButton::GetColorOfCommand(UINT nID)
{
    const auto it = ColorsOfCommands().find(nID);
    return it == ColorsOfCommands().end() ? Automatic : it->second;
}

void CZynColorMenuButton::SetColor(COLORREF clr, BOOL bNotify)
{
    m_clr = clr;
    ColorsOfCommands()[m_nID] = clr;
    Redraw();
    if (!bNotify)
        return;
    CObList buttons;
    CZynToolBar::GetCommandButtons(m_nID, buttons);
    for (POSITION pos = buttons.GetHeadPosition(); pos;)
        if (auto* pTwin = DYNAMIC_DOWNCAST(CZynColorMenuButton, buttons.GetNext(pos)); pTwin && pTwin != this)
            pTwin->SetColor(clr, FALSE);
}

void CZynColorMenuButton::EnableAutomaticButton(LPCTSTR lpszLabel, COLORREF clrAutomatic, BOOL bEnable)
{
    m_bAutomatic = bEnable;
    m_strAutomatic = lpszLabel;
    m_clrAutomatic = clrAutomatic;
}

void CZynColorMenuButton::EnableOtherButton(LPCTSTR lpszLabel, BOOL bEnable)
{
    m_bOther = bEnable;
    m_strOther = lpszLabel;
}

void CZynColorMenuButton::EnableDocumentColors(LPCTSTR lpszLabel, BOOL bEnable)
{
    m_bDocumentColors = bEnable;
    m_strDocumentColors = lpszLabel;
}

void CZynColorMenuButton::SetColors(const std::vector<COLORREF>& colors)
{
    m_nColorSet = OwnColors;
    m_colors = colors;
}

void CZynColorMenuButton::SetNamedColors()
{
    SetColors(CZynColor::InitNamedColors());
    m_nColumns = NamedColumns;
    m_nColorSet = NamedColors;
}

void CZynColorMenuButton::CopyFrom(const CZynToolbarButton& other)
{
    CZynToolbarMenuButton::CopyFrom(other);
    const auto* pOther = DYNAMIC_DOWNCAST(CZynColorMenuButton, const_cast<CZynToolbarButton*>(&other));
    if (!pOther)
        return;
    m_clr = pOther->m_clr;
    if (m_clr != Automatic)
        ColorsOfCommands()[m_nID] = m_clr;
    m_colors = pOther->m_colors;
    m_clrAutomatic = pOther->m_clrAutomatic;
    m_bAutomatic = pOther->m_bAutomatic;
    m_bOther = pOther->m_bOther;
    m_bDocumentColors = pOther->m_bDocumentColors;
    m_strAutomatic = pOther->m_strAutomatic;
    m_strOther = pOther->m_strOther;
    m_strDocumentColors = pOther->m_strDocumentColors;
    m_nColumns = pOther->m_nColumns;
    m_nRowsDockedHorz = pOther->m_nRowsDockedHorz;
    m_nColumnsDockedVert = pOther->m_nColumnsDockedVert;
    m_bSimpleDialog = pOther->m_bSimpleDialog;
    m_nColorSet = pOther->m_nColorSet;
}

void CZynColorMenuButton::OnChangeParentWnd(CWnd* parent)
{
    const BOOL bImage = m_bImage;
    CZynToolbarMenuButton::OnChangeParentWnd(parent);
    if (DYNAMIC_DOWNCAST(CZynPopupMenuBar, parent))
        m_bImage = bImage; // with its strip
    m_bDrawArrow = TRUE;
}

// --- Drawing

// Under the image, which stands where all buttons have it.
CRect CZynColorMenuButton::GetStripRect(CDC* dc, const CRect& rect, CSize sizeImage, BOOL horz) const
{
    CZynVisualManager* pManager = CZynVisualManager::GetInstance();
    const int nHeight =
        CZynCommonTools::ScaleByDpi(CZynToolBar::IsLargeIcons() && !m_bTabbedText ? 8 : 4, m_pWndParent);
    const int nInset = pManager->GetMenuImageMargin();
    CRect rectImage(CPoint(rect.left + nInset, rect.top + (rect.Height() - sizeImage.cy) / 2), sizeImage);
    if (!m_bTabbedText) {
        CRect room = rect;
        room.DeflateRect(horz ? nInset : 0, horz ? 0 : nInset);
        if (m_bDrawArrow && !m_rectArrow.IsRectEmpty())
            (horz ? room.right : room.bottom) = (horz ? m_rectArrow.left : m_rectArrow.top) - 1;
        if (m_bTextBelow && horz)
            room.bottom -= m_sizeText.cy;
        const CString strText = GetDisplayText();
        const BOOL bSideText = m_bText && !m_bTextBelow && !strText.IsEmpty();
        const int nMargin = CZynCommonTools::ScaleByDpi(3, m_pWndParent);
        CRect rectRoom = room;
        if (bSideText)
            (horz ? rectRoom.right : rectRoom.bottom) -= dc->GetTextExtent(strText).cx + nMargin;
        CPoint at(rectRoom.left + (rectRoom.Width() - sizeImage.cx + 1) / 2,
                  rectRoom.top + (rectRoom.Height() - sizeImage.cy + 1) / 2);
        if (bSideText)
            (horz ? at.x : at.y) =
                std::max<int>((horz ? at.x : at.y) - nMargin / 2, (horz ? room.left : room.top) + nMargin);
        rectImage = CRect(at, sizeImage);
    }
    return CRect(rectImage.left, rectImage.bottom + 1 - nHeight, rectImage.right, rectImage.bottom + 1);
}

void CZynColorMenuButton::OnDraw(CDC* dc, const CRect& rect, CZynImageStrip* images, BOOL horz, BOOL customize,
                                 BOOL highlight, BOOL border, BOOL grayDisabled)
{
    CZynToolbarMenuButton::OnDraw(dc, rect, images, horz, customize, highlight, border, grayDisabled);
    if (!m_bImage || GetImage() < 0 || !images)
        return;
    const CZynSystemInfo& info = SystemInfo();
    CRect rectStrip = GetStripRect(dc, rect, images->GetImageSize(TRUE), horz);
    if (highlight && !customize && CZynVisualManager::GetInstance()->m_bShadowHighlightedImage &&
        !info.IsHighContrastMode() && !IsPressed() && !IsChecked() && !IsDisabled()) {
        dc->FillSolidRect(rectStrip, info.m_clrBarShadow);
        rectStrip.OffsetRect(-1, -1); // it rises with the image
    }
    const COLORREF clr = IsDisabled() ? info.m_clrBarShadow : m_clr == Automatic ? m_clrAutomatic : m_clr;
    if (OnDrawColorStrip(dc, rectStrip, clr, m_clr == Automatic))
        return;
    dc->FillSolidRect(rectStrip, clr);
    if (clr == info.m_clrBarFace || clr == info.m_clrBtnFace) // it would not be seen
        dc->Draw3dRect(rectStrip, info.m_clrBarShadow, info.m_clrBarShadow);
}

int CZynColorMenuButton::OnDrawOnCustomizeList(CDC* dc, const CRect& rect, BOOL selected)
{
    const CZynValueScope noCommand(m_nID, 0u); // nor its image
    return CZynToolbarMenuButton::OnDrawOnCustomizeList(dc, rect, selected);
}

// --- In streams and XML

void CZynColorMenuButton::Serialize(CArchive& archive)
{
    CZynToolbarMenuButton::Serialize(archive);
    if (archive.IsStoring()) {
        archive << int(m_colors.size());
        for (COLORREF clr : m_colors)
            archive << int(clr);
        archive << m_nColumns << m_nRowsDockedHorz << m_nColumnsDockedVert << m_bAutomatic << m_bOther
                << m_bDocumentColors << m_strAutomatic << m_strOther << m_strDocumentColors << int(m_clrAutomatic)
                << m_bSimpleDialog;
        return;
    }
    int nCount = 0, nColor = 0;
    archive >> nCount;
    if (nCount < 0 || nCount > MaxColors)
        AfxThrowArchiveException(CArchiveException::badIndex);
    m_colors.clear();
    for (int i = 0; i < nCount; ++i) {
        archive >> nColor;
        m_colors.push_back(COLORREF(nColor));
    }
    archive >> m_nColumns >> m_nRowsDockedHorz >> m_nColumnsDockedVert >> m_bAutomatic >> m_bOther >>
        m_bDocumentColors >> m_strAutomatic >> m_strOther >> m_strDocumentColors >> nColor >> m_bSimpleDialog;
    m_clrAutomatic = COLORREF(nColor);
    m_nColorSet = m_colors.empty() ? DefaultColors : OwnColors;
    m_clr = GetColorOfCommand(m_nID);
}

void CZynColorMenuButton::SaveToXML(CZynXmlElement& element)
{
    CZynToolbarButton::SaveToXML(element);
    if (m_clrAutomatic != Automatic)
        element.SetAttribute(u"colorAutomatic", COleVariant(LONG(m_clrAutomatic)));
    if (m_bAutomatic && !m_strAutomatic.IsEmpty())
        element.SetAttribute(u"automaticButtonLabel", COleVariant(m_strAutomatic));
    if (m_bOther && !m_strOther.IsEmpty())
        element.SetAttribute(u"otherButtonLabel", COleVariant(m_strOther));
    if (m_nColumns > 0)
        element.SetAttribute(u"columns", COleVariant(LONG(m_nColumns)));
    element.SetAttribute(u"colorSet", COleVariant(LONG(m_nColorSet)));
}

void CZynColorMenuButton::SaveChildrenToXML(CZynXmlDocument& document, CZynXmlElement& element)
{
    if (m_nColorSet != OwnColors)
        return;
    CZynXmlElement colors = document.CreateElement(u"colors");
    for (COLORREF clr : m_colors) {
        CZynXmlElement color = document.CreateElement(u"color");
        color.SetText(CZynCommonTools::ColorToHexString(clr));
        colors.AppendChild(color);
    }
    element.AppendChild(colors);
}

void CZynColorMenuButton::LoadFromXML(const CZynXmlElement& element)
{
    CZynToolbarButton::LoadFromXML(element);
    m_strAutomatic = element.GetAttribute(u"automaticButtonLabel");
    m_bAutomatic = !m_strAutomatic.IsEmpty();
    m_strOther = element.GetAttribute(u"otherButtonLabel");
    m_bOther = !m_strOther.IsEmpty();
    if (const LONG nAutomatic = element.GetAttributeLong(u"colorAutomatic"))
        m_clrAutomatic = COLORREF(nAutomatic);
    m_nColumns = element.GetAttributeLong(u"columns", -1);
    m_nColorSet = element.GetAttributeLong(u"colorSet", DefaultColors);
    if (m_nColorSet == NamedColors)
        SetNamedColors();
    m_clr = GetColorOfCommand(m_nID);
}

void CZynColorMenuButton::LoadChildFromXML(const CZynXmlElement& child)
{
    if (m_nColorSet != OwnColors || child.GetTagName().CompareNoCase(u"colors") != 0)
        return;
    m_colors.clear();
    const CZynXmlNodeList nodes = child.GetChildNodes();
    for (int i = 0; i < nodes.GetLength() && int(m_colors.size()) < MaxColors; ++i)
        if (const CString strColor = nodes.GetItem(i).GetText().Trim(); !strColor.IsEmpty())
            m_colors.push_back(CZynCommonTools::StringToColor(strColor));
}
