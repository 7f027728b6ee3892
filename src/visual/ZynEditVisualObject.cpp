#include "visual/ZynEditVisualObject.h"

#include <algorithm>

#include "drawing/ZynPaintDC.h"
#include "drawing/ZynSelectors.h"
#include "visual/ZynVisualContainer.h"

IMPLEMENT_DYNCREATE(CZynEditVisualObject, CZynWndHostVisualObject)

CZynEditVisualObject::CZynEditVisualObject(CZynVisualContainer* container, CRuntimeClass* windowClass)
    : CZynWndHostVisualObject(nullptr, windowClass)
{
    if (container)
        container->AddObject(this);
}

CWnd* CZynEditVisualObject::CreateHostedWnd(const CRect& rect, UINT id, CWnd* parent)
{
    if (m_pWindowClass && !m_pWindowClass->IsDerivedFrom(RUNTIME_CLASS(CZynEdit)))
        return nullptr;
    auto* edit = m_pWindowClass ? static_cast<CZynEdit*>(m_pWindowClass->CreateObject()) : new CZynEdit;
    if (!edit)
        return nullptr;
    edit->m_bVisualManagerStyle = TRUE;
    const DWORD style = WS_CHILD | WS_BORDER | WS_TABSTOP | ES_AUTOHSCROLL | (m_bEnabled ? 0 : WS_DISABLED) |
                        (m_bVisible ? WS_VISIBLE : 0);
    if (!edit->Create(style, rect, parent, id)) {
        delete edit;
        return nullptr;
    }
    edit->SetColorTheme(m_colors);
    edit->SetWindowText(m_strText);
    edit->SetPrompt(m_strPrompt);
    return edit;
}

CRect CZynEditVisualObject::GetWindowPlace()
{
    CRect rect = CZynWndHostVisualObject::GetWindowPlace();
    CZynEdit* edit = GetExistingEdit();
    if (!edit || (edit->GetStyle() & ES_MULTILINE))
        return rect;
    CZynClientDC dc(edit);
    CZynFontSelector font(dc, edit->GetFont());
    TEXTMETRIC metrics{};
    dc.GetTextMetrics(&metrics);
    rect.bottom = std::min(rect.bottom, rect.top + metrics.tmHeight + ScaleIntByDpi(this, 8));
    return rect;
}

// --- Text and colours

CString CZynEditVisualObject::GetText() const
{
    CString text = m_strText;
    if (CWnd* window = GetExistingWnd())
        window->GetWindowText(text);
    return text;
}

void CZynEditVisualObject::SetText(const CString& text)
{
    m_strText = text;
    if (CWnd* window = GetExistingWnd())
        window->SetWindowText(text);
    SetDirty(TRUE, IsEditMode());
}

void CZynEditVisualObject::SetPrompt(const CString& text)
{
    m_strPrompt = text;
    if (CZynEdit* edit = GetExistingEdit())
        edit->SetPrompt(text);
    SetDirty(TRUE, IsEditMode());
}

void CZynEditVisualObject::SetColors(const CZynEditColorTheme& colors)
{
    m_colors = colors;
    if (CZynEdit* edit = GetExistingEdit())
        edit->SetColorTheme(colors);
    SetDirty(TRUE, FALSE);
}

void CZynEditVisualObject::EnableVisualManagerColors(BOOL enable, BOOL)
{
    CZynEdit* edit = GetExistingEdit();
    if (!edit)
        return;
    edit->m_bVisualManagerStyle = enable;
    edit->SetColorTheme(enable ? CZynEditColorTheme() : m_colors);
    SetDirty(TRUE, FALSE);
}

CZynBaseVisualObject* CZynEditVisualObject::CreateCopy() const
{
    auto* copy = new CZynEditVisualObject;
    copy->CopyFrom(*this);
    return copy;
}

void CZynEditVisualObject::CopyFrom(const CZynBaseVisualObject& other)
{
    CZynWndHostVisualObject::CopyFrom(other);
    const auto* edit = DYNAMIC_DOWNCAST(CZynEditVisualObject, const_cast<CZynBaseVisualObject*>(&other));
    if (!edit || edit == this)
        return;
    SetText(edit->GetText());
    SetPrompt(edit->m_strPrompt);
    SetColors(edit->m_colors);
    m_colorStates = edit->m_colorStates;
}

// --- Colour themes

BOOL CZynEditVisualObject::SetCurrentState(int state, BOOL redraw)
{
    CZynEditColorTheme colors = m_colors;
    if (m_colorStates.Select(state, m_nCurrentState, colors, IsEditMode()))
        SetColors(colors);
    return CZynWndHostVisualObject::SetCurrentState(state, redraw);
}

int CZynEditVisualObject::AddState(int from)
{
    m_colorStates.Add(from, m_colors);
    return CZynWndHostVisualObject::AddState(from);
}

BOOL CZynEditVisualObject::RemoveState(int state)
{
    m_colorStates.Remove(state, m_nCurrentState);
    return CZynWndHostVisualObject::RemoveState(state);
}

void CZynEditVisualObject::SaveCurrentState()
{
    m_colorStates.Save(m_nCurrentState, m_colors);
    CZynWndHostVisualObject::SaveCurrentState();
}

void CZynEditVisualObject::SetStatesCount(int count)
{
    m_colorStates.SetCount(count, m_colors);
    CZynWndHostVisualObject::SetStatesCount(count);
}
