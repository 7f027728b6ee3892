/*
 * Lays out two pages: one with the small controls of forms, in two equal columns, and one with tab
 * controls. For the first, a template creates any control from its window class, gives it font and
 * themed look and stores it; the flag m_bDisabled, set at the start of a column, decides whether
 * it is disabled as well. The address control takes another path, because its window is created
 * before its object. The tab page is driven by a table of styles, places and numbers of tabs.
 */
#include <memory>

#include "controls/ZynEdit.h"
#include "controls/ZynGroup.h"
#include "controls/ZynIPAddressCtrl.h"
#include "controls/ZynInfoBoxCtrl.h"
#include "controls/ZynLineStyleComboBox.h"
#include "controls/ZynMenuButton.h"
#include "controls/ZynMultiLinkCtrl.h"
#include "controls/ZynProgressCtrl.h"
#include "controls/ZynRatingCtrl.h"
#include "controls/ZynSliderCtrl.h"
#include "controls/ZynSpinButtonCtrl.h"
#include "controls/ZynStepProgressBarCtrl.h"
#include "controls/ZynTabCtrl.h"
#include "controls/ZynThemeSelectorComboBox.h"
#include "controls/ZynURLLinkButton.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "gallery/Board.h"

// The small controls of forms: enabled at the left, disabled at the right.
namespace
{

class Host : public gallery::Board
{
public:
    explicit Host(CWnd* parent) : gallery::Board(parent, COLOR_BTNFACE, 0)
    {
        // A column is 340 wide: the first spans 12 to 352, the second 372 to 712, which leaves 12
        // at the right of a page of 724.
        AddColumn(12, FALSE);
        AddColumn(372, TRUE);
    }

private:
    // Creates a child of the given window class with an ID counted up from 100. The plain pointer
    // returned stays valid, since only the ownership moves into m_controls. The control may
    // already be disabled when the caller gets it, so whatever the caller sets afterwards is set
    // on a disabled control.
    template <class Control>
    Control* Add(LPCTSTR windowClass, LPCTSTR text, DWORD style, int x, int y, int width, int height, DWORD exStyle = 0)
    {
        auto control = std::make_unique<Control>();
        Control* result = control.get();
        const CRect rect = CZynCommonTools::ScaleRectByDpi(CRect(CPoint(x, y), CSize(width, height)), this);
        result->CreateEx(exStyle, windowClass, text, WS_CHILD | WS_VISIBLE | style, rect, this,
                         UINT(100 + m_controls.size()));
        result->SetFont(CZynCommonTools::GetRegularFont(this));
        result->SendMessage(ZYLM_ONSETCONTROLVMMODE, TRUE);
        if (m_bDisabled)
            result->EnableWindow(FALSE);
        m_controls.push_back(std::move(control));
        return result;
    }

    CZynSliderCtrl* AddSlider(DWORD style, int x, int y, int width, int height)
    {
        auto* slider = Add<CZynSliderCtrl>(TRACKBAR_CLASSW, u"", style, x, y, width, height);
        // With the default range of 0 to 100 this gives a tick at every tenth step. It matters
        // only to sliders with TBS_AUTOTICKS.
        slider->SetTicFreq(10);
        slider->SetPos(40);
        return slider;
    }

    // Its fields are taken over from the system's control, so that must be there first.
    void AddAddress(int x, int y, int width, int height)
    {
        const CRect rect = CZynCommonTools::ScaleRectByDpi(CRect(CPoint(x, y), CSize(width, height)), this);
        const HWND window =
            ::CreateWindowExW(WS_EX_CLIENTEDGE, WC_IPADDRESSW, nullptr, WS_CHILD | WS_VISIBLE, rect.left, rect.top,
                              rect.Width(), rect.Height(), m_hWnd, nullptr, nullptr, nullptr);
        auto address = std::make_unique<CZynIPAddressCtrl>();
        // Attaches the object to the window that exists already; font, theme and address can be
        // sent only after this.
        address->SubclassWindow(window);
        address->SetFont(CZynCommonTools::GetRegularFont(this));
        address->SendMessage(ZYLM_ONSETCONTROLVMMODE, TRUE);
        address->SetAddress(192, 168, 0, 1);
        address->EnableWindow(!m_bDisabled);
        m_controls.push_back(std::move(address));
    }

    void AddColumn(int x, BOOL disabled)
    {
        // Must come before the first control, because Add and AddAddress read it.
        m_bDisabled = disabled;
        Add<CZynStatic>(u"Static", u"Plain &text", 0, x, 8, 90, 18);
        Add<CZynStatic>(u"Static", u"Framed", SS_CENTER, x + 96, 8, 70, 20, WS_EX_CLIENTEDGE);
        Add<CZynStatic>(u"Static", u"Large", 0, x + 176, 4, 60, 20)->SetLargeFont();
        Add<CZynStatic>(u"Static", u"", SS_ETCHEDHORZ, x, 36, 340, 2);

        Add<CZynGroup>(u"Button", u"Group", BS_GROUPBOX, x, 44, 104, 46);
        auto* check = Add<CZynGroup>(u"Button", u"With check", BS_GROUPBOX, x + 116, 44, 106, 46);
        // The kind of mark is chosen first, then its state.
        check->SetCheckKind(CZynGroup::CheckBox);
        check->SetCheck(BST_CHECKED);
        auto* radio = Add<CZynGroup>(u"Button", u"With radio", BS_GROUPBOX | BS_CENTER, x + 234, 44, 106, 46);
        radio->SetCheckKind(CZynGroup::RadioButton);
        radio->SetCheck(BST_CHECKED);

        for (int i = 0; i < 3; ++i) {
            auto* progress = Add<CZynProgressCtrl>(PROGRESS_CLASSW, u"", 0, x + i * 116, 102, 104, 16);
            // Switched off before the position is set, so that the bar stands at 60 at once and
            // the picture doesn't depend on the moment it is taken.
            progress->animatePosition = progress->shine = FALSE;
            progress->SetPos(60);
            // PBST_NORMAL, PBST_ERROR and PBST_PAUSED are 1, 2 and 3, so the three bars show
            // normal, error and paused.
            progress->SetState(PBST_NORMAL + i);
        }

        auto* edit = Add<CZynEdit>(u"Edit", u"7", ES_LEFT, x, 130, 80, 24, WS_EX_CLIENTEDGE);
        // UDS_AUTOBUDDY takes the window just before it in the z-order as its buddy, so nothing
        // may be created between the edit and this. UDS_ALIGNRIGHT then puts the arrows at the
        // edit's right edge, and UDS_SETBUDDYINT writes the position into it.
        auto* spin = Add<CZynSpinButtonCtrl>(
            UPDOWN_CLASSW, u"", UDS_ALIGNRIGHT | UDS_SETBUDDYINT | UDS_ARROWKEYS | UDS_AUTOBUDDY, x, 130, 18, 24);
        // An up-down control starts with a range of 100 to 0, in which the upper arrow counts
        // down; this range makes it count up.
        spin->SetRange32(0, 100);
        edit->Invalidate();
        Add<CZynSpinButtonCtrl>(UPDOWN_CLASSW, u"", UDS_HORZ, x + 96, 130, 44, 24);
        auto* rating = Add<CZynRatingCtrl>(u"Button", u"", 0, x + 156, 130, 88, 24);
        rating->SetRating(3);
        auto* average = Add<CZynRatingCtrl>(u"Button", u"", 0, x + 252, 130, 88, 24);
        average->SetReadOnly();
        average->SetFractionalRating(3.5);

        AddSlider(TBS_AUTOTICKS, x, 166, 160, 30);
        // SetSelection has an effect only with TBS_ENABLESELRANGE.
        AddSlider(TBS_AUTOTICKS | TBS_BOTH | TBS_ENABLESELRANGE, x + 172, 162, 168, 36)->SetSelection(20, 70);
        AddSlider(TBS_NOTICKS, x, 204, 160, 24)->SetFillMode();
        auto* zoom = AddSlider(TBS_NOTICKS, x + 172, 204, 168, 24);
        zoom->SetZoomButtons();
        // A format for the position: 40 gives "40 %", the doubled sign standing for one.
        zoom->SetLabel(u"%d %%");
        AddSlider(TBS_AUTOTICKS | TBS_VERT, x, 236, 30, 100);
        AddSlider(TBS_NOTICKS | TBS_VERT | TBS_BOTH, x + 36, 236, 30, 100)->SetReversed(CZynSliderCtrl::ReversedVert);
        auto* upright = Add<CZynProgressCtrl>(PROGRESS_CLASSW, u"", PBS_VERTICAL, x + 76, 236, 14, 100);
        upright->animatePosition = upright->shine = FALSE;
        upright->SetPos(60);

        Add<CZynMenuButton>(u"Button", u"Menu", BS_PUSHBUTTON, x + 108, 238, 76, 26);
        Add<CZynMenuButton>(u"Button", u"Split", BS_PUSHBUTTON, x + 192, 238, 76, 26)->splitMode = TRUE;
        Add<CZynURLLinkButton>(u"Button", u"www.example.org", BS_PUSHBUTTON, x + 108, 272, 110, 20);
        AddAddress(x + 230, 270, 110, 24);
        Add<CZynMultiLinkCtrl>(u"Static",
                               u"Read the <a href=\"https://example.org/a\">first part</a> or the "
                               u"<a href=\"https://example.org/b\">second part of the manual</a>.",
                               0, x + 108, 298, 232, 38);

        // The height of a combo box includes its dropped list. That is why 200 is given here
        // although the note begins only 34 below.
        auto* themes = Add<CZynThemeSelectorComboBox>(
            u"ComboBox", u"", CBS_DROPDOWNLIST | CBS_OWNERDRAWFIXED | CBS_HASSTRINGS | WS_VSCROLL, x, 346, 200, 200);
        themes->SetCurSel(0);
        auto* lines = Add<CZynLineStyleComboBox>(
            u"ComboBox", u"", CBS_DROPDOWNLIST | CBS_OWNERDRAWFIXED | CBS_HASSTRINGS, x + 210, 346, 130, 200);
        lines->SetCurSel(3);
        auto* note = Add<CZynInfoBoxCtrl>(u"Static",
                                          u"What doesn't fit into this note is shown in a tip over the sign in its "
                                          u"corner, so that nothing is lost even where there is little room for it.",
                                          0, x, 380, 340, 90);
        note->SetCaption(u"Note");
        note->m_Box.m_bExpander = note->m_Box.m_bFillWidth = note->m_Box.m_bFillHeight = TRUE;
        note->m_Box.m_clrStrip = RGB(0, 120, 212);
        note->m_Box.m_nHorzAlign = CZynInfoBoxImpl::AlignStart;
        // The window's text carries the steps, one on each line.
        Add<CZynStepProgressBarCtrl>(u"Static", u"Address\nDelivery\nPayment\nCheck", 0, x, 480, 340, 44)
            ->SetCurrentStep(2);
    }

    // Controls of many classes are kept as CWnd, whose virtual destructor lets each be destroyed
    // as what it is.
    std::vector<std::unique_ptr<CWnd>> m_controls;
    BOOL m_bDisabled = FALSE;
};

// Tab controls of each kind; some have more tabs than room.
class Tabs : public gallery::Board
{
public:
    explicit Tabs(CWnd* parent) : gallery::Board(parent, COLOR_BTNFACE, 0)
    {
        m_images.Create(16, 16, ILC_COLOR32, 1, 1);
        // The only image, so it has index 0.
        m_images.Add(::LoadIconW(nullptr, IDI_INFORMATION));
        // Seven tabs don't fit into a width of 200: the third control has to scroll them, while
        // the fourth wraps them into rows. TCS_VERTICAL works only together with TCS_MULTILINE.
        const struct {
            DWORD style;
            int x, y, width, height, count;
        } places[] = {
            {0, 8, 8, 200, 90, 3},
            {TCS_BOTTOM, 216, 8, 200, 90, 3},
            {0, 424, 8, 200, 90, 7},
            {TCS_MULTILINE, 8, 106, 200, 110, 7},
            {TCS_BUTTONS, 216, 106, 200, 50, 3},
            {TCS_BUTTONS | TCS_FLATBUTTONS, 216, 164, 200, 50, 3},
            {TCS_VERTICAL | TCS_MULTILINE, 424, 106, 96, 180, 3},
            {TCS_VERTICAL | TCS_MULTILINE | TCS_RIGHT, 528, 106, 96, 180, 3},
        };
        for (const auto& place : places) {
            auto& tabs = *m_tabs.emplace_back(std::make_unique<CZynTabCtrl>());
            const CRect rect(CPoint(place.x, place.y), CSize(place.width, place.height));
            tabs.Create(WS_CHILD | WS_VISIBLE | place.style, CZynCommonTools::ScaleRectByDpi(rect, this), this, 10);
            tabs.SetFont(CZynCommonTools::GetRegularFont(this));
            // Shows only in the controls with TCS_BUTTONS; the others ignore it.
            tabs.SetExtendedStyle(TCS_EX_FLATSEPARATORS);
            tabs.SetImageList(&m_images);
            static const LPCTSTR names[] = {u"General", u"View", u"Security", u"Links", u"Search", u"Tools", u"About"};
            // The second tab gets the image; -1 means none for the rest.
            for (int i = 0; i < place.count; ++i)
                tabs.InsertItem(i, names[i], i == 1 ? 0 : -1);
            // With seven tabs the fifth, "Search", is chosen, which may lie beyond the first ones
            // in view; with three it is "View".
            tabs.SetCurSel(place.count > 3 ? 4 : 1);
            tabs.SendMessage(ZYLM_ONSETCONTROLVMMODE, TRUE);
        }
    }

private:
    // Declared before the tabs and so destroyed after them, because they only refer to the list.
    CImageList m_images;
    std::vector<std::unique_ptr<CZynTabCtrl>> m_tabs;
};

gallery::ThemedPages tabs(u"TabControls", gallery::Show<Tabs>, 632, 296);
gallery::ThemedPages controls(u"FormControls", gallery::Show<Host>, 724, 532);

}
