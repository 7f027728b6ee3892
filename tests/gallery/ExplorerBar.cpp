#include "bars/toolbars/ZynExplorerToolBar.h"
#include "bars/toolbars/ZynToolbarColorComboBoxButton.h"
#include "core/ZynCommonTools.h"
#include "gallery/Gallery.h"
#include "theme/ZynVisualManager.h"
#include "theme/ZynVisualManagerXP.h"

// The explorer's toolbar in both of its looks, with combo boxes; the list of one is open.
namespace
{

class Host : public CWnd
{
public:
    explicit Host(CWnd* parent)
    {
        CRect client;
        parent->GetClientRect(client);
        Create(AfxRegisterWndClass(0, nullptr, ::GetSysColorBrush(COLOR_WINDOW)), nullptr,
               WS_CHILD | WS_VISIBLE | WS_CLIPCHILDREN, client, parent, 1);
        for (int i = 0; i < 2; ++i)
            Add(m_bars[i], i == 0);
        m_bars[0].FindButton(102)->OnClick(&m_bars[0]);
    }

protected:
    void PostNcDestroy() override { delete this; }

private:
    int S(int size) { return CZynCommonTools::ScaleByDpi(size, this); }

    void Add(CZynExplorerToolBar& bar, BOOL flat)
    {
        bar.Create(this, WS_CHILD | WS_VISIBLE | CBRS_TOP, flat ? 10 : 11);
        bar.SetNavigationButtons(201, 202, flat ? 0 : 203, 204, 15, flat ? 205 : 0, flat);
        bar.InsertButton(CZynToolbarLabel(101, u"Theme:"));
        CZynToolbarComboBoxButton themes(102, -1, CBS_DROPDOWNLIST, S(120));
        for (LPCTSTR item : {u"Classic", u"Flat", u"Glass"})
            themes.AddItem(item);
        themes.SelectItem(1);
        bar.InsertButton(themes);
        CZynToolbarColorComboBoxButton colors(103, -1, S(110));
        colors.FillThemeColors();
        colors.SelectItem(2);
        bar.InsertButton(colors);
        CZynToolbarComboBoxButton names(104, -1, CBS_DROPDOWN, S(100));
        names.AddItem(u"Typed");
        bar.InsertButton(names);
        bar.MoveWindow(CRect(CPoint(0, flat ? 0 : S(40)), CSize(S(600), bar.CalcFixedLayout(FALSE, TRUE).cy)), TRUE,
                       nullptr);
        bar.LayoutButtons();
        for (int i = 0; i < bar.GetCount(); ++i)
            bar.SetButtonStyle(i, bar.GetButtonStyle(i) & ~UINT(CZynToolbarButton::Disabled));
    }

    CZynExplorerToolBar m_bars[2];
};

void Open(HWND window, CRuntimeClass* theme)
{
    CZynVisualManager::SetManagerClass(theme);
    new Host(CWnd::FromHandle(window));
}

gallery::Page classic(
    u"ExplorerBar", [](HWND window) { Open(window, RUNTIME_CLASS(CZynVisualManager)); }, 600, 130);
gallery::Page xp(
    u"ExplorerBarXP", [](HWND window) { Open(window, RUNTIME_CLASS(CZynVisualManagerXP)); }, 600, 130);

}
