/*
 * Shows the ribbon's elements other than plain buttons, some of them in the status bar as well,
 * and keeps their state in the frame. The elements don't hold the truth about checks and modes:
 * OnCommand changes m_checks and m_mode, and OnCmdMsg copies them back to the elements when the
 * framework asks. The zoom goes another way, as ShowZoom reads the two sliders and sets them
 * directly.
 */
#include "frames/ZynFrameWnd.h"
#include "gallery/FramePage.h"
#include "gallery/Gallery.h"
#include "graphics/ZynImage.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonButtonsGroup.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonCheckBox.h"
#include "ribbon/ZynRibbonHyperlink.h"
#include "ribbon/ZynRibbonLabel.h"
#include "ribbon/ZynRibbonProgressBar.h"
#include "ribbon/ZynRibbonSlider.h"
#include "ribbon/ZynRibbonStatusBar.h"
#include "ribbon/ZynRibbonUserAccountButton.h"

// What a ribbon holds besides buttons: boxes to check, sliders, progress, links, who is signed in.
namespace
{

// The code tests Ruler to Snap and PrintLayout to DraftLayout as ranges, and id - Ruler is the
// index into m_checks: Snap - Ruler is 3, the last of four. A new check box needs a place in that
// array too.
enum : UINT { Ruler = 1000, Grid, Guides, Snap, PrintLayout, WebLayout, DraftLayout, Zoom, Volume, Loading, Account };

class Frame : public CZynFrameWnd
{
public:
    explicit Frame(const CRect& place)
    {
        Create(nullptr, u"Elements", WS_OVERLAPPEDWINDOW | WS_CLIPCHILDREN, place);
        m_bAutoMenuEnable = FALSE;
        m_ribbon.Create(this);
        CZynRibbonCategory* view = m_ribbon.AddCategory(u"&View");
        CZynRibbonPanel* show = view->AddPanel(u"Show");
        show->Add(new CZynRibbonCheckBox(Ruler, u"Ruler\nR"));
        show->Add(new CZynRibbonCheckBox(Grid, u"Gridlines\nG"));
        show->Add(new CZynRibbonCheckBox(Guides, u"Guides (none)"));
        show->Add(new CZynRibbonCheckBox(Snap, u"Snap to grid", CZynRibbonCheckBox::Switch));
        CZynRibbonPanel* modes = view->AddPanel(u"Mode");
        modes->Add(new CZynRibbonRadioButton(PrintLayout, u"Print layout"));
        modes->Add(new CZynRibbonRadioButton(WebLayout, u"Web layout"));
        modes->Add(new CZynRibbonRadioButton(DraftLayout, u"Draft"));

        CZynRibbonPanel* zoom = view->AddPanel(u"Zoom");
        // The panel gets the slider and the array keeps a second pointer to it, so that ShowZoom
        // needn't search. Both places are filled before the window is shown.
        zoom->Add(m_zoomSliders[0] = NewZoom(u"Zoom"));
        auto* volume = new CZynRibbonSlider(Volume, 120);
        volume->SetText(u"Volume");
        volume->SetChannelColor(TRUE, RGB(0, 120, 212));
        volume->SetPos(30, FALSE);
        zoom->Add(volume);
        auto* progress = new CZynRibbonProgressBar(Loading, 120);
        progress->SetText(u"Loading");
        progress->SetPos(60, FALSE);
        zoom->Add(progress);

        CZynRibbonPanel* help = view->AddPanel(u"Help");
        help->Add(new CZynRibbonHyperlink(0, u"What is new", u"https://www.example.org/new"));
        help->Add(new CZynRibbonHyperlink(0, u"Read the manual", u"/usr/share/doc"));

        auto* account = new CZynRibbonUserAccountButton(Account, u"Ada Lovelace", CZynImage());
        account->m_strInitials = u"AL";
        account->m_clrInitialsBack = RGB(86, 73, 176);
        m_ribbon.AddTabElement(account);

        m_status.Create(this);
        m_status.AddElement(new CZynRibbonLabel(u"Page 1 of 7"), u"Page");
        auto* done = new CZynRibbonProgressBar(Loading, 90, 18);
        done->SetPos(35, FALSE);
        m_status.AddExtendedElement(done, u"Progress");
        m_status.AddExtendedElement(m_zoomSliders[1] = NewZoom(nullptr), u"Zoom");

        m_view.Create(AfxRegisterWndClass(0, nullptr, ::GetSysColorBrush(COLOR_WINDOW)), u"", WS_CHILD | WS_VISIBLE,
                      CRect(0, 0, 1, 1), this, AFX_IDW_PANE_FIRST);
        m_ribbon.ForceRecalcLayout();
        ShowWindow(SW_SHOW);
        m_view.SetFocus();
    }

protected:
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override
    {
        const UINT id = LOWORD(wParam);
        // The negation turns any nonzero value into 0. Guides starts at 2, so the first click
        // makes it 0 and the next one 1; the third state doesn't come back.
        if (!lParam && id >= Ruler && id <= Snap)
            m_checks[id - Ruler] = !m_checks[id - Ruler];
        if (!lParam && id >= PrintLayout && id <= DraftLayout)
            m_mode = id;
        if (!lParam && id == Zoom)
            ShowZoom();
        return CZynFrameWnd::OnCommand(wParam, lParam);
    }

    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override
    {
        if (code != CN_UPDATE_COMMAND_UI)
            return CZynFrameWnd::OnCmdMsg(id, code, extra, info);
        auto* item = static_cast<CCmdUI*>(extra);
        // Draft alone is disabled, to show a radio button that can't be chosen.
        item->Enable(id != DraftLayout);
        if (id >= Ruler && id <= Snap)
            item->SetCheck(m_checks[id - Ruler]);
        if (id >= PrintLayout && id <= DraftLayout)
            item->SetRadio(id == m_mode);
        return TRUE;
    }

private:
    // Makes the slider for either bar; without a text, as in the status bar, it is 100 wide
    // instead of 120. The starting position must equal the starting value of m_zoom, or ShowZoom
    // would take an untouched slider for the moved one.
    static CZynRibbonSlider* NewZoom(LPCTSTR text)
    {
        auto* slider = new CZynRibbonSlider(Zoom, text ? 120 : 100);
        slider->SetText(text);
        slider->SetRange(10, 500);
        slider->SetPos(100, FALSE);
        slider->SetZoomButtons(TRUE, u"Zoom In", u"Zoom Out");
        slider->SetSecondLabel(u"500%", TRUE);
        slider->SetSecondLabel(u"100%");
        return slider;
    }

    // The two bars don't know each other.
    void ShowZoom()
    {
        // The first slider that differs from m_zoom is the one just moved. With the sliders at 100
        // and 150 and m_zoom at 100, the second gives the new value 150. If none differs, m_zoom
        // stays as it is.
        for (const CZynRibbonSlider* slider : m_zoomSliders)
            if (slider->GetPos() != m_zoom) {
                m_zoom = slider->GetPos();
                break;
            }
        CString text;
        text.Format(u"%d%%", m_zoom);
        // Both sliders are set, the moved one too, so that they agree with m_zoom before the next
        // command.
        for (CZynRibbonSlider* slider : m_zoomSliders) {
            slider->SetSecondLabel(text);
            slider->SetPos(m_zoom);
        }
    }

    CZynRibbonBar m_ribbon;
    CZynRibbonStatusBar m_status;
    CWnd m_view;
    // The values go to SetCheck as they are: 0 is off, 1 is on and 2 is the undetermined state, in
    // the order Ruler, Grid, Guides, Snap.
    int m_checks[4] = {1, 0, 2, 1};
    UINT m_mode = PrintLayout;
    CZynRibbonSlider* m_zoomSliders[2] = {};
    int m_zoom = 100;
};

gallery::Page page(u"RibbonElements", gallery::FramePage<Frame>(u"Elements"), 720, 320);

}
