#include <set>

#include "frames/ZynFrameWnd.h"
#include "gallery/FramePage.h"
#include "gallery/Gallery.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonSlider.h"
#include "ribbon/ZynRibbonStatusBar.h"
#include "ribbon/description/ZynRibbonBuilder.h"
#include "ribbon/description/ZynRibbonInfoLoader.h"

// A whole ribbon of an office program, and its status bar, from the text of Ribbon.xml.
namespace
{

constexpr UINT Description = 904;
// Commands of the text that answer here
enum : UINT { Bold = 1004, Underline = 1006, Ruler = 1060, NavigationPane = 1062, Centimetres, Inches, Points };
constexpr UINT Zoom = 1070;

class Frame : public CZynFrameWnd
{
public:
    explicit Frame(const CRect& place)
    {
        Create(nullptr, u"Letter", WS_OVERLAPPEDWINDOW | WS_CLIPCHILDREN, place);
        m_bAutoMenuEnable = FALSE;
        m_ribbon.Create(this);
        m_ribbon.SetTabStyleMainButton(TRUE, FALSE);
        m_status.Create(this);
        CZynRibbonXmlModel model;
        CZynRibbonInfoLoader loader(&model, CZynRibbonXmlModel::RibbonBar | CZynRibbonXmlModel::StatusBar);
        if (loader.ReadFromResource(MAKEINTRESOURCEW(Description))) {
            CZynRibbonBuilder builder(model);
            builder.ConstructRibbonBar(m_ribbon);
            builder.ConstructStatusBar(m_status);
        }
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
        if (!lParam && id >= Centimetres && id <= Points)
            m_unit = id;
        else if (!lParam && IsSwitch(id) && !m_on.erase(id))
            m_on.insert(id);
        else if (!lParam && id == Zoom)
            ShowZoom();
        return CZynFrameWnd::OnCommand(wParam, lParam);
    }

    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override
    {
        if (code != CN_UPDATE_COMMAND_UI)
            return CZynFrameWnd::OnCmdMsg(id, code, extra, info);
        auto* item = static_cast<CCmdUI*>(extra);
        item->Enable();
        if (IsSwitch(id))
            item->SetCheck(m_on.contains(id));
        else if (id >= Centimetres && id <= Points)
            item->SetRadio(id == m_unit);
        return TRUE;
    }

private:
    static BOOL IsSwitch(UINT id) { return (id >= Bold && id <= Underline) || (id >= Ruler && id <= NavigationPane); }

    // The two bars don't know each other.
    void ShowZoom()
    {
        CZynRibbonElementArray sliders;
        m_ribbon.CollectByID(Zoom, sliders, TRUE); // with that of an open popup
        sliders.Add(m_status.FindElement(Zoom));
        int zoom = m_zoom;
        for (CZynBaseRibbonElement* element : sliders)
            if (auto* slider = DYNAMIC_DOWNCAST(CZynRibbonSlider, element); slider && slider->GetPos() != m_zoom)
                zoom = slider->GetPos();
        m_zoom = zoom;
        CString text;
        text.Format(u"%d%%", zoom);
        for (CZynBaseRibbonElement* element : sliders)
            if (auto* slider = DYNAMIC_DOWNCAST(CZynRibbonSlider, element)) {
                slider->SetSecondLabel(text);
                slider->SetPos(zoom);
            }
    }

    CZynRibbonBar m_ribbon;
    CZynRibbonStatusBar m_status;
    CWnd m_view;
    std::set<UINT> m_on = {Bold, Ruler};
    UINT m_unit = Centimetres;
    int m_zoom = 100;
};

gallery::Page page(u"RibbonDescription", gallery::FramePage<Frame>(u"Letter"), 1000, 420);

}
