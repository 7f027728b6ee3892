#include "visual/ZynVisualScrollBar.h"

CZynVisualScrollBarColors::CZynVisualScrollBarColors(const CZynColor&, BOOL) {}

CZynVisualScrollBar::CZynVisualScrollBar() : m_bAutoHide(FALSE), m_bCollapsed(FALSE)
{
    m_bKeepAlive = TRUE;
}

CZynVisualScrollBar::~CZynVisualScrollBar() = default;

CWnd* CZynVisualScrollBar::GetOwnerWnd() const
{
    return nullptr;
}

void CZynVisualScrollBar::SetRect(const CZynRect& rect)
{
    m_rect = rect;
}

void CZynVisualScrollBar::Reset()
{
    m_rect = m_rectTrack = m_rectThumb = m_rectPrevious = m_rectNext = CZynRect();
}

void CZynVisualScrollBar::RecalcThumb() {}

void CZynVisualScrollBar::SetPos(double position, BOOL, BOOL)
{
    m_dblPosition = position;
}

double CZynVisualScrollBar::GetMaxPos() const
{
    return 0;
}

void CZynVisualScrollBar::SetStyle(int style)
{
    m_nStyle = style;
}

void CZynVisualScrollBar::EnableAutoHide(BOOL enable)
{
    m_bAutoHide = enable;
    m_bFollowGlobal = FALSE;
}

BOOL CZynVisualScrollBar::IsAutoHideActive() const
{
    return FALSE;
}

double CZynVisualScrollBar::MirrorX(double x) const
{
    return x;
}

void CZynVisualScrollBar::RedrawRect(const CZynRect*) {}

void CZynVisualScrollBar::OnDraw(CZynGraphicsManager*) {}

BOOL CZynVisualScrollBar::OnMouseDown(const CZynPoint&)
{
    return FALSE;
}

BOOL CZynVisualScrollBar::OnMouseMove(const CZynPoint&)
{
    return FALSE;
}

BOOL CZynVisualScrollBar::DragThumbTo(const CZynPoint&)
{
    return FALSE;
}

void CZynVisualScrollBar::Step(BOOL) {}

void CZynVisualScrollBar::OnMouseUp() {}

void CZynVisualScrollBar::OnMouseLeave() {}

void CZynVisualScrollBar::OnChangeVisualManager() {}

BOOL CZynVisualScrollBar::DragThumb(const CZynPoint&, const CZynPoint&)
{
    return FALSE;
}
