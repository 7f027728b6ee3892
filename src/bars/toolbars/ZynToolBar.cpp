#include "bars/toolbars/ZynToolBar.h"

#include "bars/toolbars/ZynToolbarButton.h"
#include "core/ZynMessages.h"

IMPLEMENT_DYNCREATE(CZynBaseToolBar, CZynBaseControlBar)
IMPLEMENT_SERIAL(CZynToolBar, CZynBaseToolBar, VERSIONABLE_SCHEMA | 1)

void CZynBaseToolBar::OnAfterStretch(int delta) {}

CZynToolBar::CZynToolBar() = default;

CZynToolBar::~CZynToolBar()
{
    while (!m_Buttons.IsEmpty())
        delete m_Buttons.RemoveHead();
}

CZynToolBarImages& CZynToolBar::GetImages()
{
    static auto& images = *new CZynToolBarImages;
    return images;
}

CZynImageStrip& CZynToolBar::GetScaledUserImages()
{
    static auto& images = *new CZynImageStrip;
    return images;
}

void CZynToolBar::ForEachToolBar(const std::function<void(CZynToolBar&)>& call)
{
    std::vector<HWND> windows;
    for (POSITION pos = m_lstAllToolbars.GetHeadPosition(); pos;)
        windows.push_back(static_cast<CZynToolBar*>(m_lstAllToolbars.GetNext(pos))->GetSafeHwnd());
    for (HWND window : windows) {
        if (auto* bar = DYNAMIC_DOWNCAST(CZynToolBar, CWnd::FromHandlePermanent(window)))
            call(*bar);
    }
}
