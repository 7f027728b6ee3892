/*
 * Hosts a grid window as an object in a visual container. Header settings, colours and the choice
 * of the theme's colours are kept in the object, as the window may not exist yet. Setters store
 * them first and then pass them to a grid that is there already; CreateHostedWnd applies them to a
 * new one. Each state of the object can have colours of its own, kept in m_colorStates in step
 * with the states of the base class.
 */
#include "grid/ZynGridVisualObject.h"

#include <algorithm>

#include "grid/ZynGridCtrl.h"
#include "visual/ZynVisualContainer.h"

IMPLEMENT_DYNCREATE(CZynGridVisualObject, CZynWndHostVisualObject)

CZynGridVisualObject::CZynGridVisualObject(CZynVisualContainer* container, CRuntimeClass* gridClass)
    : CZynWndHostVisualObject(nullptr, gridClass)
{
    if (container)
        container->AddObject(this);
}

CZynGridCtrl* CZynGridVisualObject::GetGridCtrl()
{
    // Null as well when the hosted window is no grid, so the result has to be tested.
    return DYNAMIC_DOWNCAST(CZynGridCtrl, GetHostedWnd());
}

CZynGridCtrl* CZynGridVisualObject::GetExistingGrid() const
{
    return DYNAMIC_DOWNCAST(CZynGridCtrl, GetExistingWnd());
}

double CZynGridVisualObject::GetGridScale() const
{
    // The grid has one scale for both directions, so the larger ratio counts: 1.5 across and 2
    // down give 2.
    return std::max(m_szScaleRatio.cx, m_szScaleRatio.cy);
}

CWnd* CZynGridVisualObject::CreateHostedWnd(const CRect& rect, UINT id, CWnd* parent)
{
    // Without a class a plain CZynGridCtrl is made. Another class must derive from it, as the
    // static_cast below relies on that.
    if (m_pWindowClass && !m_pWindowClass->IsDerivedFrom(RUNTIME_CLASS(CZynGridCtrl)))
        return nullptr;
    std::unique_ptr<CZynGridCtrl> grid(m_pWindowClass ? static_cast<CZynGridCtrl*>(m_pWindowClass->CreateObject())
                                                      : new CZynGridCtrl);
    const DWORD style =
        WS_CHILD | WS_BORDER | WS_TABSTOP | (m_bEnabled ? 0 : WS_DISABLED) | (m_bVisible ? WS_VISIBLE : 0);
    // CreateObject returns null for a class that can't be created dynamically. On either failure
    // the unique_ptr frees the grid; on success release hands it to the caller.
    if (!grid || !grid->Create(style, rect, parent, id))
        return nullptr;
    grid->EnableAutoHideScrollBars(m_pContainer && m_pContainer->HasAutoHideScrollBars());
    ApplyHeader(*grid);
    ApplyColors(*grid);
    // The range comes first so that the scale lies within it. It reaches from 1 to the scale on
    // whichever side that is: 0.5 gives 0.5 to 1, and 2 gives 1 to 2.
    grid->SetScaleRange(std::min(1.0, GetGridScale()), std::max(1.0, GetGridScale()));
    grid->SetScale(GetGridScale(), FALSE);
    return grid.release();
}

// What its own colours leave open is drawn by the theme.
void CZynGridVisualObject::ApplyColors(CZynGridCtrl& grid) const
{
    grid.SetVisualManagerColorTheme(TRUE, FALSE, m_bVisualManagerColors);
    // With the theme's colours on, m_colors is kept but not passed on, so switching them off
    // brings the own colours back.
    if (!m_bVisualManagerColors)
        grid.SetColorTheme(m_colors);
}

void CZynGridVisualObject::ApplyHeader(CZynGridCtrl& grid) const
{
    grid.m_bSelectAllMarker = m_bSelectAllMarker;
    grid.EnableHeader(m_bHeader, m_nHeaderFlags);
}

void CZynGridVisualObject::SetHeader(BOOL enable, BOOL selectAllMarker, BOOL dragItems, UINT flags)
{
    m_bHeader = enable;
    m_bSelectAllMarker = selectAllMarker;
    // Flags of -1 stand for the default. dragItems can only take the move bit away: FALSE turns
    // the default 0xFFFFFCF7 into 0xFFFFFCF6, but TRUE doesn't add the bit to flags that lack it.
    m_nHeaderFlags = flags == UINT(-1) ? UINT(ZynGridHeaderDefault) : flags;
    if (!dragItems)
        m_nHeaderFlags &= ~UINT(ZynGridHeaderMove);
    if (CZynGridCtrl* grid = GetExistingGrid())
        ApplyHeader(*grid);
    SetDirty(TRUE, IsEditMode());
}

void CZynGridVisualObject::GetHeader(BOOL& enable, BOOL& selectAllMarker, BOOL& dragItems, UINT& flags) const
{
    enable = m_bHeader;
    selectAllMarker = m_bSelectAllMarker;
    dragItems = (m_nHeaderFlags & ZynGridHeaderMove) != 0;
    // The reverse of SetHeader. The default with or without its move bit is reported as -1, since
    // dragItems tells the difference: 0xFFFFFCF6 comes back as -1 and FALSE.
    const UINT usual = dragItems ? ZynGridHeaderDefault : ZynGridHeaderDefault & ~ZynGridHeaderMove;
    flags = m_nHeaderFlags == usual ? UINT(-1) : m_nHeaderFlags;
}

void CZynGridVisualObject::SetColorTheme(const CZynGridColors& colors)
{
    m_colors = colors;
    if (CZynGridCtrl* grid = GetExistingGrid())
        grid->SetColorTheme(colors);
    SetDirty(TRUE, IsEditMode());
}

// --- What changes around it

void CZynGridVisualObject::SetScaleRatio(const CZynSize& previous)
{
    CZynWndHostVisualObject::SetScaleRatio(previous);
    if (CZynGridCtrl* grid = GetExistingGrid()) {
        // Range before scale, as when the window is created.
        grid->SetScaleRange(std::min(1.0, GetGridScale()), std::max(1.0, GetGridScale()));
        grid->SetScale(GetGridScale(), FALSE);
    }
}

void CZynGridVisualObject::OnChangeVisualManager()
{
    CZynWndHostVisualObject::OnChangeVisualManager();
    if (CZynGridCtrl* grid = GetExistingGrid())
        ApplyColors(*grid);
}

void CZynGridVisualObject::EnableVisualManagerColors(BOOL enable, BOOL)
{
    m_bVisualManagerColors = enable;
    if (CZynGridCtrl* grid = GetExistingGrid())
        ApplyColors(*grid);
}

CZynBaseVisualObject* CZynGridVisualObject::CreateCopy() const
{
    auto* copy = new CZynGridVisualObject;
    copy->CopyFrom(*this);
    return copy;
}

void CZynGridVisualObject::CopyFrom(const CZynBaseVisualObject& other)
{
    CZynWndHostVisualObject::CopyFrom(other);
    const auto* source = dynamic_cast<const CZynGridVisualObject*>(&other);
    // An object of another class gives only what the base class copies, and a copy onto itself
    // ends here.
    if (!source || source == this)
        return;
    m_colorStates = source->m_colorStates;
    m_bHeader = source->m_bHeader;
    m_bSelectAllMarker = source->m_bSelectAllMarker;
    m_nHeaderFlags = source->m_nHeaderFlags;
    // Through the setter, so that a grid that exists takes the colours and the object is marked as
    // changed.
    SetColorTheme(source->m_colors);
}

// --- Colour themes

BOOL CZynGridVisualObject::SetCurrentState(int state, BOOL redraw)
{
    // Select works on a copy, and only its success makes these the colours in use. As in the
    // methods below, the colours come before the base class's call, so m_colorStates is given
    // m_nCurrentState as it was before the base class deals with the change.
    CZynGridColors colors = m_colors;
    if (m_colorStates.Select(state, m_nCurrentState, colors, IsEditMode()))
        SetColorTheme(colors);
    return CZynWndHostVisualObject::SetCurrentState(state, redraw);
}

int CZynGridVisualObject::AddState(int from)
{
    m_colorStates.Add(from, m_colors);
    return CZynWndHostVisualObject::AddState(from);
}

BOOL CZynGridVisualObject::RemoveState(int state)
{
    m_colorStates.Remove(state, m_nCurrentState);
    return CZynWndHostVisualObject::RemoveState(state);
}

void CZynGridVisualObject::SaveCurrentState()
{
    // m_colors holds the colours in use, so they are what is saved for the current state.
    m_colorStates.Save(m_nCurrentState, m_colors);
    CZynWndHostVisualObject::SaveCurrentState();
}

void CZynGridVisualObject::SetStatesCount(int count)
{
    m_colorStates.SetCount(count, m_colors);
    CZynWndHostVisualObject::SetStatesCount(count);
}
