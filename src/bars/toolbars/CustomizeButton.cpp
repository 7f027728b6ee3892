/*
 * Draws the button at the end of a toolbar and builds the menu that drops from it: the buttons in
 * m_lstHidden first, the customization after them. OnChangeParentWnd ties the button to its bar,
 * and without a bar there is neither a menu nor a hidden command to run. OnCalculateSize and
 * OnDraw both ask HasModernLook and GetGlyphSize, so that the room asked for fits what is drawn.
 * CreatePopupMenu fills a fresh menu from the list as it is at that moment, and
 * InvokeHiddenCommand lets a hidden button act as if it stood on the bar.
 */
#include "bars/toolbars/CustomizeButton.h"

#include <memory>

#include "bars/docking/ZynDockBarRow.h"
#include "bars/toolbars/ZynToolBar.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynResourceScope.h"
#include "dialogs/customize/ZynCustomizeMenuButton.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynGlyphImages.h"
#include "menus/ZynPopupMenu.h"
#include "resources/bars/Ids.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CCustomizeButton, CZynToolbarMenuButton, VERSIONABLE_SCHEMA | 1)

CCustomizeButton::CCustomizeButton(int command, const CString& text) : m_nCommand(command), m_strCommandText(text)
{
    // There is no image from a strip: OnDraw puts the glyphs there itself.
    m_bImage = FALSE;
}

// The cast is unchecked, so the other button has to be a CCustomizeButton. The hidden list and the
// bar are not taken over: both belong to the place of the source, and a copy gets its own bar
// through OnChangeParentWnd.
void CCustomizeButton::CopyFrom(const CZynToolbarButton& other)
{
    CZynToolbarMenuButton::CopyFrom(other);
    const auto& source = static_cast<const CCustomizeButton&>(other);
    m_nCommand = source.m_nCommand;
    m_strCommandText = source.m_strCommandText;
    m_bNotShown = source.m_bNotShown;
    m_bRightAlign = source.m_bRightAlign;
}

void CCustomizeButton::OnChangeParentWnd(CWnd* parent)
{
    CZynToolbarButton::OnChangeParentWnd(parent);
    // Null for a parent that is no CZynToolBar; the methods that need the bar test for that.
    m_pToolBar = DYNAMIC_DOWNCAST(CZynToolBar, parent);
    m_bText = m_bNotShown = FALSE;
}

void CCustomizeButton::LoadDefaultText()
{
    CZynResourceScope scope;
    m_strText.LoadString(HasCustomizeCommand() ? IDS_ZYN_TOOLBAR_OPTIONS : IDS_ZYN_MORE_COMMANDS);
}

// The bar's own setting goes first: -1 leaves the choice to the theme, 0 is the classic look,
// other values are the modern one. TRUE implies that m_pToolBar is set, on which OnDraw relies.
BOOL CCustomizeButton::HasModernLook() const
{
    if (!m_pToolBar)
        return FALSE;
    return m_pToolBar->m_nCustomizeLook == -1 ? Theme().UseModernCustomizeButton(m_pToolBar)
                                              : m_pToolBar->m_nCustomizeLook != 0;
}

CSize CCustomizeButton::GetGlyphSize() const
{
    const CSize size = CZynGlyphImages::GetSize();
    return CZynToolBar::IsLargeIcons() ? CSize(2 * size.cx, 2 * size.cy) : size;
}

// In the classic look the button is as long as one glyph and its margins. With a theme margin of 2
// and a glyph of 9 by 9, that makes 2 * 2 + 9 = 13 wide on a horizontal bar, at the default
// height.
CSize CCustomizeButton::OnCalculateSize(CDC*, const CSize& defaultSize, BOOL horz)
{
    m_bHorz = horz;
    CZynDpiContextScope dpi(m_pWndParent);
    // An empty size takes the button off the bar: OnDraw returns at once for an empty rectangle.
    if (m_bNotShown || (m_pToolBar && m_pToolBar->IsFloating()))
        return CSize(0, 0);
    if (m_strText.IsEmpty())
        LoadDefaultText();
    if (HasModernLook())
        return defaultSize;
    const int margin = 2 * Theme().GetCustomizeButtonMargin();
    const CSize glyph = GetGlyphSize();
    return horz ? CSize(margin + glyph.cx, defaultSize.cy) : CSize(defaultSize.cx, margin + glyph.cy);
}

void CCustomizeButton::OnDraw(CDC* dc, const CRect& rect, CZynImageStrip*, BOOL horz, BOOL customize, BOOL highlight,
                              BOOL border, BOOL)
{
    if (rect.IsRectEmpty())
        return;
    m_bHorz = horz;
    CZynVisualManager* look = CZynVisualManager::GetInstance();
    const COLORREF color =
        customize
            ? SystemInfo().m_clrBtnText
            : look->GetToolbarButtonTextColor(this, highlight && SystemInfo().IsHighContrastMode() ? Hot : Normal);
    // On glass the variant is fixed; elsewhere it follows the text colour, so that the glyphs
    // stand out as the text does.
    const int variant = m_bOnGlass ? int(CZynGlyphImages::Base) : CZynGlyphImages::VariantForText(color);
    // Reset before each background, since the theme may set it in there. A TRUE left from an
    // earlier drawing would suppress the glyphs under a theme that does not draw them.
    m_bDrawn = FALSE;
    FillBackground(dc, rect, highlight || IsDroppedDown());
    if (m_bDrawn)
        return;

    // An open menu counts as pressed, so the button keeps its shifted glyphs and marked border
    // while the menu is down.
    const BOOL isMarked = IsPressed() || IsChecked() || IsDroppedDown();
    const int shift = isMarked && look->ShiftPressedButtonContent() ? 1 : 0;
    const CSize glyph = GetGlyphSize();
    auto draw = [&](int index, CRect place) {
        place.OffsetRect(shift, shift);
        CZynGlyphImages::DrawCentered(dc, index, place, variant, glyph);
    };
    if (HasModernLook()) {
        draw(m_pToolBar->m_nCustomizeLook == 1 ? CZynGlyphImages::Dots : CZynGlyphImages::Menu, rect);
    } else {
        const int margin = 2 * look->GetCustomizeButtonMargin();
        const bool hasHidden = !m_lstHidden.IsEmpty(), hasBoth = hasHidden && HasCustomizeCommand();
        if (HasCustomizeCommand()) {
            // Two glyphs share the button in halves, this one in the lower or left half. Alone, it
            // keeps to the end: in a rectangle from 0 to 22, with margin 4 and glyph height 9, the
            // place starts at 22 - 4 - 9 = 9.
            CRect place = rect;
            if (horz)
                place.top = hasBoth ? rect.CenterPoint().y : rect.bottom - margin - glyph.cy;
            else
                place.right = hasBoth ? rect.CenterPoint().x : rect.left + margin + glyph.cx;
            draw(horz ? CZynGlyphImages::Down : CZynGlyphImages::Left, place);
        }
        if (hasHidden) {
            // The counterpart for hidden buttons, in the upper or right half, or at that end if
            // alone: with the same numbers the place reaches from 0 to 0 + 4 + 9 = 13.
            CRect place = rect;
            if (horz)
                place.bottom = hasBoth ? rect.CenterPoint().y : rect.top + margin + glyph.cy;
            else
                place.left = hasBoth ? rect.CenterPoint().x : rect.right - margin - glyph.cx;
            draw(horz ? CZynGlyphImages::More : CZynGlyphImages::ShowAll, place);
        }
    }
    if (customize || !border)
        return;
    // Marked goes before hot, so a pressed button under the mouse has one border and not two.
    if (isMarked)
        look->DrawButtonBorder(dc, this, rect, Marked);
    else if (highlight && !(m_nStyle & (Disabled | Checked | Indeterminate)))
        look->DrawButtonBorder(dc, this, rect, Hot);
}

// --- The menu

// Buttons without a tip of their own have the name that the menus or the status bar give to their command.
static CString FindName(const CZynToolBar& bar, CZynToolbarButton& button)
{
    CString text;
    if (bar.GetButtonTooltipFromFrame(&button, text) || button.GetCustomToolTipText(text))
        return text;
    if (CFrameWnd* frame = bar.GetTopLevelFrame()) {
        char16_t name[256]{};
        ::GetMenuStringW(frame->m_hMenuDefault, button.m_nID, name, int(std::size(name)), MF_BYCOMMAND);
        text = name;
    }
    if (text.IsEmpty())
        bar.GetMessageString(button.m_nID, text);
    // A menu text has its shortcut after a tab, and a message string may have a tip after a line
    // break; both are cut off. "Open\tCtrl+O" becomes "Open".
    return text.SpanExcluding(u"\t\n");
}

void CCustomizeButton::AddHiddenButtons(CZynPopupMenu& menu) const
{
    for (POSITION pos = m_lstHidden.GetHeadPosition(); pos;) {
        auto* hidden = static_cast<CZynToolbarButton*>(m_lstHidden.GetNext(pos));
        const BOOL isMenu = IsOfClass(hidden, "CZynToolbarMenuButton");
        if (!isMenu && (hidden->IsSeparator() || hidden->m_nID == 0)) {
            // GetNext has moved pos on already, so it is null at the last button. This way no
            // separator opens or closes the list.
            if (menu.GetMenuItemCount() > 0 && pos)
                menu.InsertSeparator();
            continue;
        }
        // Of its own class, which may open a palette, a calendar or a list.
        std::unique_ptr<CObject> object(isMenu ? hidden->GetRuntimeClass()->CreateObject() : nullptr);
        // Plain buttons arrive here without an object, and so does a menu button whose class can't
        // be created by name.
        if (!object)
            object = std::make_unique<CZynToolbarMenuButton>();
        auto& item = static_cast<CZynToolbarMenuButton&>(*object);
        if (isMenu) {
            item.CopyFrom(*hidden);
            if (item.m_nID == 0)
                item.m_nID = CZynToolbarMenuButton::SubMenu;
        } else {
            item.m_nID = hidden->m_nID;
            item.m_bLocked = hidden->m_bLocked;
            item.m_bUserButton = hidden->m_bUserButton;
            item.m_strText = hidden->m_strText;
            // The style goes along, so that a disabled or checked button looks the same in the
            // menu.
            item.m_nStyle = hidden->m_nStyle;
            (item.m_bUserButton ? item.m_nUserImage : item.m_nImage) = hidden->m_bImage ? hidden->GetImage() : NoImage;
            // Follows from the index just stored: a button that showed no image on the bar gets
            // none here.
            item.m_bImage = item.GetImage() >= 0;
        }
        // A combo box takes the tip of its command even if it has a text; other buttons do so
        // where their text is empty. FindName is the last resort after that.
        if (item.HasCommand() && (item.m_strText.IsEmpty() || IsOfClass(hidden, "CZynToolbarComboBoxButton")))
            if (const CString tip = CZynCommonTools::LoadTooltipText(item.m_nID); !tip.IsEmpty())
                item.m_strText = tip;
        if (item.HasCommand() && item.m_strText.IsEmpty())
            item.m_strText = FindName(*m_pToolBar, *hidden);
        if (!item.m_strText.IsEmpty() && CZynToolBar::m_Options.m_bContentDialogs &&
            CZynToolBar::m_lstContentCommands.Find(item.m_nID)) {
            item.m_strText += u"...";
            item.m_bEllipsis = TRUE;
        }
        item.m_bText = TRUE;
        menu.InsertItem(item);
    }
}

// In it, buttons of every toolbar of the row are hidden and shown.
void CCustomizeButton::AddToolbarMenus(CZynPopupMenu& menu) const
{
    CAddOrRemoveButtonsMenu item(UINT(m_nCommand), m_strCommandText);
    // Null comes in for a bar of the row that is no toolbar. A bar without a customize button is
    // still listed, but one whose button is marked as not shown is left out.
    auto add = [&item](CZynToolBar* bar) {
        if (bar && bar->IsWindowVisible() && (!bar->m_pCustomizeButton || !bar->m_pCustomizeButton->m_bNotShown))
            item.AddToolBar(*bar);
    };
    if (CZynDockBarRow* row = m_pToolBar->GetDockBarRow()) {
        for (POSITION pos = row->GetBars().GetHeadPosition(); pos;)
            add(DYNAMIC_DOWNCAST(CZynToolBar, row->GetBars().GetNext(pos)));
    } else {
        add(m_pToolBar);
    }
    menu.InsertItem(item);
}

CZynPopupMenu* CCustomizeButton::CreatePopupMenu(CZynPopupMenu*)
{
    // No menu while buttons are being arranged, when a click is meant for the button and not for
    // its command.
    if (!m_pToolBar || CZynToolBar::m_bAltDrag || IsCustomizing())
        return nullptr;
    auto* menu = new CZynPopupMenu;
    if (m_pToolBar->m_bLocked) {
        CZynPopupMenuBar& items = *menu->GetMenuBar();
        items.m_bLocked = TRUE;
        items.m_LockedSizes = m_pToolBar->m_LockedSizes;
        const auto from = m_pToolBar->m_LockedImages.All(), to = items.m_LockedImages.All();
        // The images are shared pair by pair, so that the items look like the buttons of a locked
        // bar.
        for (size_t i = 0; i < from.size(); i++)
            from[i]->ShareTo(*to[i]);
    }
    menu->SetRightAlign(m_bRightAlign && !CZynCommonTools::IsWindowRTL(m_pToolBar));
    AddHiddenButtons(*menu);
    if (HasCustomizeCommand()) {
        // Divides the hidden buttons from the customization; without hidden buttons there is
        // nothing to divide.
        if (menu->GetMenuItemCount() > 0)
            menu->InsertSeparator();
        if (m_pToolBar->m_bAddOrRemoveButtons) {
            CZynCustomizeMenuButton::AddRowsItem(*menu, *m_pToolBar);
            AddToolbarMenus(*menu);
        } else {
            menu->InsertItem(CZynToolbarMenuButton(UINT(m_nCommand), nullptr, NoImage, m_strCommandText));
        }
    }
    // A pane shares the commands with the frame around it, as those of buttons that have room.
    if (CWnd* owner = m_pToolBar->GetOwner(); m_pToolBar->GetUpdateTarget() == owner)
        menu->SetMessageWnd(owner);
    return menu;
}

// The first hidden button with the command decides, and later ones with the same id are not asked.
// Without a bar the loop does not start and the answer is FALSE.
BOOL CCustomizeButton::InvokeHiddenCommand(UINT command)
{
    for (POSITION pos = m_lstHidden.GetHeadPosition(); m_pToolBar && pos;) {
        auto* button = static_cast<CZynToolbarButton*>(m_lstHidden.GetNext(pos));
        if (button->m_nID != command)
            continue;
        // The bar may deal with the click itself. TRUE also for a button without a command: it was
        // found, though there is nothing to send.
        if (m_pToolBar->OnButtonClicked(button) || !button->HasCommand())
            return TRUE;
        CZynToolBar::AddCommandUsage(command);
        // The button may handle the click on its own; the command goes out if it has not, so that
        // it does not run twice.
        if (!button->OnClickUp())
            m_pToolBar->SendButtonCommand(command, TRUE);
        return TRUE;
    }
    return FALSE;
}
