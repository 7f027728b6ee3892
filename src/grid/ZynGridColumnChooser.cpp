// The window from which hidden columns are dragged back. Not built yet: it never opens.

#include "grid/ZynGridColumnChooser.h"

#include "drawing/ZynPaintDC.h"
#include "grid/ZynGridCtrl.h"

BEGIN_MESSAGE_MAP(CZynGridColumnChooserList, CListBox)
ON_WM_CREATE()
ON_WM_ERASEBKGND()
ON_WM_LBUTTONDOWN()
ON_WM_KEYDOWN()
END_MESSAGE_MAP()

IMPLEMENT_DYNAMIC(CZynGridColumnChooser, CMiniFrameWnd)

BEGIN_MESSAGE_MAP(CZynGridColumnChooser, CMiniFrameWnd)
ON_WM_CREATE()
ON_WM_SIZE()
ON_WM_WINDOWPOSCHANGED()
ON_WM_CLOSE()
ON_WM_PAINT()
END_MESSAGE_MAP()

CZynGridColumnChooserList::CZynGridColumnChooserList(CZynGridColumnsInfo* columns) : m_pColumns(columns) {}

CZynGridColumnChooser::~CZynGridColumnChooser()
{
    if (m_pGrid && m_pGrid->m_chooser.window == this)
        m_pGrid->m_chooser.window = nullptr;
}

void CZynGridCtrl::ShowColumnChooser(BOOL show, BOOL themed, BOOL resizable) {}

BOOL CZynGridCtrl::IsColumnChooserVisible() const
{
    return FALSE;
}

void CZynGridCtrl::UpdateColumnChooser() {}

BOOL CZynGridColumnChooserList::Fill()
{
    return FALSE;
}

void CZynGridColumnChooserList::SizeFrame() {}

LRESULT CZynGridColumnChooserList::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    BOOL handled = FALSE;
    const LRESULT result = m_scrollBars.ProcessMessage(message, wParam, lParam, &handled);
    return handled ? result : CListBox::WindowProc(message, wParam, lParam);
}

void CZynGridColumnChooserList::MeasureItem(LPMEASUREITEMSTRUCT measure) {}

void CZynGridColumnChooserList::DrawItem(LPDRAWITEMSTRUCT draw) {}

int CZynGridColumnChooserList::OnCreate(LPCREATESTRUCT createStruct)
{
    return int(Default());
}

BOOL CZynGridColumnChooserList::OnEraseBkgnd(CDC* dc)
{
    return BOOL(Default());
}

void CZynGridColumnChooserList::OnLButtonDown(UINT flags, CPoint point)
{
    Default();
}

void CZynGridColumnChooserList::OnKeyDown(UINT key, UINT repeat, UINT flags)
{
    Default();
}

BOOL CZynGridColumnChooser::Create(CZynGridCtrl* grid, const CRect& rect, CWnd* parent, DWORD style)
{
    return FALSE;
}

void CZynGridColumnChooser::UpdateList() {}

int CZynGridColumnChooser::OnCreate(LPCREATESTRUCT createStruct)
{
    return int(Default());
}

void CZynGridColumnChooser::OnSize(UINT type, int cx, int cy)
{
    Default();
}

void CZynGridColumnChooser::OnWindowPosChanged(WINDOWPOS* pos)
{
    Default();
}

void CZynGridColumnChooser::OnClose()
{
    Default();
}

void CZynGridColumnChooser::OnPaint()
{
    CZynPaintDC dc(this);
}
