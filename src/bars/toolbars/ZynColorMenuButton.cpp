/*
 * Gives a toolbar button a palette to drop, a strip in the chosen colour under its image, and
 * storage for the palette. The chosen colour belongs to the command and not to one button:
 * ColorsOfCommands holds it while the program runs, new and loaded buttons read it there, and
 * copies write to it. A choice goes from ButtonColorPopup through SetColor to SetColorOfCommand,
 * which brings other buttons and torn-off bars into line, and then WM_COMMAND is posted to the
 * owner. Palette, labels and layout live in the button, and CreatePopupMenu hands them to the
 * popup.
 */
#include "bars/toolbars/ZynColorMenuButton.h"

#include <algorithm>
#include <map>
#include <memory>

#include "controls/ZynColorPopup.h"
#include "core/ZynCommandManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "core/ZynXmlDocument.h"
#include "dialogs/ZynColorDialog.h"
#include "graphics/ZynColor.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CZynColorMenuButton, CZynToolbarMenuButton, VERSIONABLE_SCHEMA | 1)

const UINT ZYLTOOLBAR__GETDOCUMENTCOLORS = ::RegisterWindowMessageW(u"ZYLTOOLBAR__GETDOCUMENTCOLORS");

namespace
{

constexpr int NamedColumns = 14;
// Bounds what is read back: a stream with a larger count is refused, while XML is read up to this
// number.
constexpr int MaxColors = 4096;

std::map<UINT, COLORREF>& ColorsOfCommands()
{
    // Made at the first call, so that it exists even for a button that is constructed during
    // static initialization.
    static std::map<UINT, COLORREF> colors;
    return colors;
}

// --- The palette that drops from the button

class ButtonColorPopup : public CColorPopup
{
protected:
    void OnColorChosen() override { Choose(FALSE); }
    void OnOtherColor() override { Choose(TRUE); }
    CZynToolBar* CreateTearOffBar(CFrameWnd* frame, UINT id, LPCTSTR title) override;

private:
    void Choose(BOOL other);
};

// The new bar starts from the popup's palette and carries the button's command. If Create fails,
// the unique_ptr deletes the object; otherwise the caller gets it.
CZynToolBar* ButtonColorPopup::CreateTearOffBar(CFrameWnd* frame, UINT id, LPCTSTR title)
{
    auto bar = std::make_unique<CZynColorBar>(m_wndColorBar, m_pParentButton->m_nID);
    if (!bar->Create(
            frame, WS_CHILD | WS_VISIBLE | CBRS_GRIPPER | CBRS_ALIGN_TOP | CBRS_BORDER_BOTTOM | CBRS_HIDE_INPLACE, id))
        return nullptr;
    bar->SetWindowText(title);
    bar->SetBarStyle(bar->GetBarStyle() | CBRS_TOOLTIPS | CBRS_FLYBY);
    bar->EnableDocking(CBRS_ALIGN_ANY);
    return bar.release();
}

// Everything needed later is read into locals first, because DestroyWindow may take the popup, its
// menu and the button with it. Afterwards windows are known by handle and tested before use.
void ButtonColorPopup::Choose(BOOL other)
{
    auto* button = DYNAMIC_DOWNCAST(CZynColorMenuButton, m_pParentButton);
    if (!button)
        return;
    CWnd* bar = button->m_pWndParent;
    const HWND hwndBar = AfxGetSafeHwnd(bar);
    const UINT id = button->m_nID;
    CWnd* owner = GetMenuOwner();
    const HWND hwndOwner = AfxGetSafeHwnd(owner);
    COLORREF clr = m_wndColorBar.GetColor();
    // An item of a menu goes together with its menu.
    const bool inMenu = DYNAMIC_DOWNCAST(CZynPopupMenuBar, bar) != nullptr;
    // Looks the bar up again from its handle and asks whether the button is still on it. The
    // dialog runs a message loop, in which either may have gone, so this is asked before the
    // dialog and after it.
    const auto isThere = [&] {
        auto* toolBar = ::IsWindow(hwndBar) ? DYNAMIC_DOWNCAST(CZynToolBar, CWnd::FromHandle(hwndBar)) : nullptr;
        return toolBar && toolBar->ButtonToIndex(button) >= 0;
    };

    if (other) {
        // NoColor stands for the automatic choice and is no colour to begin with, so the dialog
        // opens at the automatic one.
        const COLORREF initialColor = clr == NoColor ? button->GetAutomaticColor() : clr;
        CZynColorMenuButton deputy; // for the button, should it go
        if (inMenu)
            deputy.CopyFrom(*button);
        // The palette closes before the dialog opens. For an item of a menu, the deputy has been
        // filled by now, as the item can't be relied on afterwards.
        DestroyWindow();
        if (!inMenu && !isThere())
            return;
        // Without IDOK nothing changes: no colour is set and no command is posted.
        if ((inMenu ? &deputy : button)->OpenColorDialog(initialColor, clr) != IDOK)
            return;
        // The deputy has the same command id, so its SetColor reaches the map and the remaining
        // buttons just as the item would have.
        if (inMenu)
            deputy.SetColor(clr);
        else if (isThere())
            button->SetColor(clr);
    } else {
        // Here the order is the reverse: the button is still there, and may not be once the popup
        // has closed.
        button->SetColor(clr);
        DestroyWindow();
    }
    // Sent last and by posting, so the handler runs after the popup has closed and finds the new
    // colour through GetColorOfCommand.
    if (::IsWindow(hwndOwner))
        ::PostMessageW(hwndOwner, WM_COMMAND, id, 0);
}

}

// A negative image means the one that belongs to the command. The colour starts as the last one
// set for this id, or NoColor if there has been none.
CZynColorMenuButton::CZynColorMenuButton(UINT id, LPCTSTR text, int image)
    : CZynToolbarMenuButton(id, nullptr, image < 0 ? GetCmdImage(id) : image, text), m_clr(GetColorOfCommand(id))
{
}

CZynPopupMenu* CZynColorMenuButton::CreatePopupMenu(CZynPopupMenu*)
{
    auto* popup = new ButtonColorPopup;
    CColorPopup::PaletteBar& bar = popup->m_wndColorBar;
    bar.m_colors = m_colors;
    bar.m_nColumns = m_nColumns;
    bar.m_nRowsDockedHorz = m_nRowsDockedHorz;
    bar.m_nColumnsDockedVert = m_nColumnsDockedVert;
    bar.m_bSystemDialog = m_bSimpleDialog;
    if (m_bAutomatic)
        bar.EnableAutomaticButton(m_strAutomatic, m_clrAutomatic);
    if (m_bOther)
        bar.EnableOtherButton(m_strOther);
    // A button that is on no window yet has no frame to ask, and its palette then goes without
    // document colours.
    CFrameWnd* frame = AfxGetSafeHwnd(m_pWndParent) ? m_pWndParent->GetTopLevelFrame() : nullptr;
    if (m_bDocumentColors && frame) {
        CList<COLORREF, COLORREF> list;
        // SendMessage waits for the answer. The frame fills the list through the pointer before
        // the call returns, which is why the list can be a local.
        frame->SendMessage(ZYLTOOLBAR__GETDOCUMENTCOLORS, m_nID, LPARAM(&list));
        std::vector<COLORREF> colors;
        for (POSITION pos = list.GetHeadPosition(); pos;)
            colors.push_back(list.GetNext(pos));
        bar.SetDocumentColors(m_strDocumentColors, colors);
    }
    bar.SetColor(m_clr);
    return popup;
}

int CZynColorMenuButton::OpenColorDialog(COLORREF initialColor, COLORREF& clr)
{
    return CZynColorDialog::AskForColor(initialColor, clr, AfxGetMainWnd(), m_bSimpleDialog) ? IDOK : 0;
}

// --- The colour

COLORREF CZynColorMenuButton::GetColorOfCommand(UINT id)
{
    const auto it = ColorsOfCommands().find(id);
    // A command without an entry gives NoColor, and the lookup by find adds none.
    return it == ColorsOfCommands().end() ? NoColor : it->second;
}

// The button's own colour is set before the others are told. SetColorOfCommand then sees that it
// matches and passes this button over.
void CZynColorMenuButton::SetColor(COLORREF clr, BOOL notify)
{
    m_clr = clr;
    ColorsOfCommands()[m_nID] = clr;
    Redraw();
    if (notify)
        SetColorOfCommand(m_nID, clr);
}

// Can be called without a button at hand. Suppose two buttons have the command 500 and one has
// just been given RGB(255, 0, 0): that one matches and is skipped, while the other is set with
// notify FALSE, which keeps SetColor from coming back here.
void CZynColorMenuButton::SetColorOfCommand(UINT id, COLORREF clr)
{
    ColorsOfCommands()[id] = clr;
    CObList buttons;
    CZynToolBar::GetCommandButtons(id, buttons);
    for (POSITION pos = buttons.GetHeadPosition(); pos;) {
        CObject* const object = buttons.GetNext(pos);
        if (auto* button = DYNAMIC_DOWNCAST(CZynColorMenuButton, object); button && button->m_clr != clr)
            button->SetColor(clr, FALSE);
        else if (auto* cell = DYNAMIC_DOWNCAST(CZynToolBarColorButton, object)) // of a bar torn off a button
            if (auto* bar = DYNAMIC_DOWNCAST(CZynColorBar, cell->m_pWndParent))
                bar->SetColor(clr);
    }
}

// These settings take effect when the palette drops next, as CreatePopupMenu reads them then; an
// open one stays as it is.
void CZynColorMenuButton::EnableAutomaticButton(LPCTSTR label, COLORREF automaticColor, BOOL enable)
{
    m_bAutomatic = enable;
    m_strAutomatic = label;
    m_clrAutomatic = automaticColor;
}

void CZynColorMenuButton::EnableOtherButton(LPCTSTR label, BOOL enable)
{
    m_bOther = enable;
    m_strOther = label;
}

void CZynColorMenuButton::EnableDocumentColors(LPCTSTR label, BOOL enable)
{
    m_bDocumentColors = enable;
    m_strDocumentColors = label;
}

void CZynColorMenuButton::SetColors(const std::vector<COLORREF>& colors)
{
    // Marks the palette as one that can't be rebuilt from its kind, so SaveChildrenToXML writes
    // out the colours.
    m_nColorSet = OwnColors;
    m_colors = colors;
}

void CZynColorMenuButton::SetNamedColors()
{
    SetColors(CZynColor::InitNamedColors());
    m_nColumns = NamedColumns;
    // Has to follow SetColors, which has just put OwnColors here. As a named set, XML keeps the
    // kind alone, and LoadFromXML fills in the colours again.
    m_nColorSet = NamedColors;
}

void CZynColorMenuButton::CopyFrom(const CZynToolbarButton& other)
{
    CZynToolbarMenuButton::CopyFrom(other);
    // A button of another class passes on what the base copies, and the palette here stays. The
    // macro takes no const pointer, hence the cast.
    const auto* source = DYNAMIC_DOWNCAST(CZynColorMenuButton, const_cast<CZynToolbarButton*>(&other));
    if (!source)
        return;
    m_clr = source->m_clr;
    // A source without a choice must not wipe out the colour already known for the command.
    if (m_clr != NoColor)
        ColorsOfCommands()[m_nID] = m_clr;
    m_colors = source->m_colors;
    m_clrAutomatic = source->m_clrAutomatic;
    m_bAutomatic = source->m_bAutomatic;
    m_bOther = source->m_bOther;
    m_bDocumentColors = source->m_bDocumentColors;
    m_strAutomatic = source->m_strAutomatic;
    m_strOther = source->m_strOther;
    m_strDocumentColors = source->m_strDocumentColors;
    m_nColumns = source->m_nColumns;
    m_nRowsDockedHorz = source->m_nRowsDockedHorz;
    m_nColumnsDockedVert = source->m_nColumnsDockedVert;
    m_bSimpleDialog = source->m_bSimpleDialog;
    m_nColorSet = source->m_nColorSet;
}

void CZynColorMenuButton::OnChangeParentWnd(CWnd* parent)
{
    // Kept from before the base call, which may change it. On a menu the old value comes back; on
    // other parents the base's decision stands.
    const BOOL image = m_bImage;
    CZynToolbarMenuButton::OnChangeParentWnd(parent);
    if (DYNAMIC_DOWNCAST(CZynPopupMenuBar, parent))
        m_bImage = image; // with its strip
    m_bDrawArrow = TRUE;
}

// --- Drawing

// Under the image, which stands where all buttons have it.
CRect CZynColorMenuButton::GetStripRect(CDC* dc, const CRect& rect, CSize imageSize, BOOL horz) const
{
    // Works out where the image stands, with the same margins for arrow and text, and lays the
    // strip over its lower edge. The result has to follow the base's layout, or the strip would
    // drift away from the image.
    CZynVisualManager* manager = CZynVisualManager::GetInstance();
    // Large icons get a strip of double height, except in a menu, where m_bTabbedText is set.
    const int height = CZynCommonTools::ScaleByDpi(CZynToolBar::IsLargeIcons() && !m_bTabbedText ? 8 : 4, m_pWndParent);
    const int inset = manager->GetMenuImageMargin();
    // In a menu it stands in the middle of its column.
    CRect imageRect(CPoint(rect.left + inset + (inset + 1) / 2, rect.top + (rect.Height() - imageSize.cy) / 2),
                    imageSize);
    if (!m_bTabbedText) {
        CRect room = rect;
        // The margin comes off along the bar: left and right on a horizontal one, top and bottom
        // on a vertical one. The arrow then takes its part from the far end.
        room.DeflateRect(horz ? inset : 0, horz ? 0 : inset);
        if (m_bDrawArrow && !m_rectArrow.IsRectEmpty())
            (horz ? room.right : room.bottom) = (horz ? m_rectArrow.left : m_rectArrow.top) - 1;
        if (m_bTextBelow && horz)
            room.bottom -= m_sizeText.cy;
        const CString text = GetDisplayText();
        const BOOL sideText = m_bText && !m_bTextBelow && !text.IsEmpty();
        const int margin = CZynCommonTools::ScaleByDpi(3, m_pWndParent);
        CRect roomRect = room;
        // Text beside the image runs along the bar, so its length, cx, shortens the width on a
        // horizontal bar and the height on a vertical one.
        if (sideText)
            (horz ? roomRect.right : roomRect.bottom) -= dc->GetTextExtent(text).cx + margin;
        // The added 1 rounds an odd remainder up: for an image 16 wide in a room of 23, (23 - 16 +
        // 1) / 2 = 4 pixels are left of it and 3 right.
        CPoint at(roomRect.left + (roomRect.Width() - imageSize.cx + 1) / 2,
                  roomRect.top + (roomRect.Height() - imageSize.cy + 1) / 2);
        // With text beside it, the image moves back by half the margin, but stays at least a whole
        // margin from the start of the room.
        if (sideText)
            (horz ? at.x : at.y) =
                std::max<int>((horz ? at.x : at.y) - margin / 2, (horz ? room.left : room.top) + margin);
        imageRect = CRect(at, imageSize);
    }
    // The strip ends one pixel below the image. For an image from 3 to 19 and a height of 4 it
    // goes from 19 + 1 - 4 = 16 to 20, over the three lowest rows and one beneath them.
    return CRect(imageRect.left, imageRect.bottom + 1 - height, imageRect.right, imageRect.bottom + 1);
}

void CZynColorMenuButton::OnDraw(CDC* dc, const CRect& rect, CZynImageStrip* images, BOOL horz, BOOL customize,
                                 BOOL highlight, BOOL border, BOOL grayDisabled)
{
    // The base goes first, because the strip covers part of the image that it draws.
    CZynToolbarMenuButton::OnDraw(dc, rect, images, horz, customize, highlight, border, grayDisabled);
    if (!m_bImage || GetImage() < 0 || !images)
        return;
    const CZynSystemInfo& info = SystemInfo();
    CRect stripRect = GetStripRect(dc, rect, images->GetImageSize(TRUE), horz);
    if (highlight && !customize && Theme().m_bShadowHighlightedImage && !info.IsHighContrastMode() && !IsPressed() &&
        !IsChecked() && !IsDisabled()) {
        // The shadow is painted at the resting place, and the strip itself then goes one pixel up
        // and left of it.
        dc->FillSolidRect(stripRect, info.m_clrBarShadow);
        stripRect.OffsetRect(-1, -1); // it rises with the image
    }
    // Disabled goes before the choice of colour. Without a choice the strip shows the automatic
    // colour, and the last argument below tells OnDrawColorStrip of that case.
    const COLORREF clr = IsDisabled() ? info.m_clrBarShadow : m_clr == NoColor ? m_clrAutomatic : m_clr;
    // TRUE means that the strip has been drawn there, and the plain filling is left out.
    if (OnDrawColorStrip(dc, stripRect, clr, m_clr == NoColor))
        return;
    dc->FillSolidRect(stripRect, clr);
    if (clr == info.m_clrBarFace || clr == info.m_clrBtnFace) // it would not be seen
        dc->Draw3dRect(stripRect, info.m_clrBarShadow, info.m_clrBarShadow);
}

int CZynColorMenuButton::OnDrawOnCustomizeList(CDC* dc, const CRect& rect, BOOL selected)
{
    const CZynValueScope noCommand(m_nID, 0u); // nor its image
    return CZynToolbarMenuButton::OnDrawOnCustomizeList(dc, rect, selected);
}

// --- In streams and XML

void CZynColorMenuButton::Serialize(CArchive& archive)
{
    // Reading has to take the fields in the order in which they were written, beginning with the
    // base's. The chosen colour is not among them.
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
    int count = 0, color = 0;
    archive >> count;
    // Tested before the loop, so that a damaged count neither fills the memory nor reads on
    // through the fields behind it.
    if (count < 0 || count > MaxColors)
        AfxThrowArchiveException(CArchiveException::badIndex);
    m_colors.clear();
    for (int i = 0; i < count; ++i) {
        archive >> color;
        m_colors.push_back(COLORREF(color));
    }
    archive >> m_nColumns >> m_nRowsDockedHorz >> m_nColumnsDockedVert >> m_bAutomatic >> m_bOther >>
        m_bDocumentColors >> m_strAutomatic >> m_strOther >> m_strDocumentColors >> color >> m_bSimpleDialog;
    m_clrAutomatic = COLORREF(color);
    // The stream has no kind of palette, so it follows from the count: none means the default
    // palette, and others count as the button's own.
    m_nColorSet = m_colors.empty() ? DefaultColors : OwnColors;
    // Needs the command id, so it comes after the base has been read.
    m_clr = GetColorOfCommand(m_nID);
}

void CZynColorMenuButton::SaveToXML(CZynXmlElement& element)
{
    CZynToolbarButton::SaveToXML(element);
    if (m_clrAutomatic != NoColor)
        element.SetAttribute(u"colorAutomatic", COleVariant(LONG(m_clrAutomatic)));
    // The label stands for the switch as well: LoadFromXML turns the button on where it finds one.
    // The same goes for the other button below.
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
    // The default and the named palette are known by colorSet alone, so their colours are not
    // written.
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
    if (const LONG automatic = element.GetAttributeLong(u"colorAutomatic"))
        m_clrAutomatic = COLORREF(automatic);
    m_nColumns = element.GetAttributeLong(u"columns", -1);
    // Read before the children, as LoadChildFromXML goes by it to decide whether a list of colours
    // is expected.
    m_nColorSet = element.GetAttributeLong(u"colorSet", DefaultColors);
    if (m_nColorSet == NamedColors)
        SetNamedColors();
    m_clr = GetColorOfCommand(m_nID);
}

void CZynColorMenuButton::LoadChildFromXML(const CZynXmlElement& child)
{
    if (m_nColorSet != OwnColors || child.GetTagName().CompareNoCase(u"colors") != 0)
        return;
    // The stored list replaces the palette instead of adding to it. Blank entries are skipped and
    // do not count towards MaxColors.
    m_colors.clear();
    const CZynXmlNodeList nodes = child.GetChildNodes();
    for (int i = 0; i < nodes.GetLength() && int(m_colors.size()) < MaxColors; ++i)
        if (const CString color = nodes.GetItem(i).GetText().Trim(); !color.IsEmpty())
            m_colors.push_back(CZynCommonTools::StringToColor(color));
}
