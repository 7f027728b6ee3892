#include "grid/ZynGridItem.h"

#include "grid/ZynGridCtrl.h"
#include "grid/ZynGridMergedRange.h"

IMPLEMENT_SERIAL(CZynGridItem, CObject, VERSIONABLE_SCHEMA | 1)

CZynGridItem::CZynGridItem()
{
    CZynGridItem::Init();
    CZynGridItem::InitFlags();
}

CZynGridItem::CZynGridItem(const COleVariant& value, DWORD data, LPCTSTR editMask, LPCTSTR editTemplate,
                           LPCTSTR validCharacters)
    : m_value(value), m_dwData(data), m_bLabelDirty(true)
{
    if (editMask || editTemplate || validCharacters)
        SetEditMask(editMask, editTemplate, validCharacters);
    CZynGridItem::Init();
    CZynGridItem::InitFlags();
}

const CZynGridItem::Extras& CZynGridItem::NoExtras()
{
    static const Extras none;
    return none;
}

CZynGridItem::Extras& CZynGridItem::MakeExtras()
{
    if (!m_pExtras)
        m_pExtras = std::make_unique<Extras>();
    return *m_pExtras;
}

CZynGridItem::~CZynGridItem() = default;

CZynGridCtrl* CZynGridItem::GetGrid() const
{
    return m_pRow ? m_pRow->GetGrid() : nullptr;
}

CZynGridItemID CZynGridItem::GetID() const
{
    return {m_pRow ? m_pRow->GetIndex() : -1, m_nColumn};
}

CRect CZynGridItem::GetRect() const
{
    if (m_pRow)
        m_pRow->EnsurePlaced();
    return m_rect;
}

CRect CZynGridItem::GetButtonRect() const
{
    if (m_pRow)
        m_pRow->EnsurePlaced();
    return m_rectButton;
}

void CZynGridItem::Redraw()
{
    CZynGridCtrl* grid = GetGrid();
    if (!grid || !grid->m_hWnd || !m_pRow)
        return;
    CRect rect = m_pRow->GetItemRect(this);
    rect.InflateRect(1, 1); // with its lines
    grid->InvalidateRect(&rect, FALSE);
}

void CZynGridItem::SetValue(const COleVariant& value, BOOL redraw) {}

CString& CZynGridItem::GetLabel()
{
    return m_strLabel;
}

CString CZynGridItem::FormatItem()
{
    return {};
}

CString CZynGridItem::FormatHTML()
{
    return {};
}

BOOL CZynGridItem::TextToVar(const CString& text)
{
    return FALSE;
}

BOOL CZynGridItem::ChangeType(VARTYPE type)
{
    return FALSE;
}

BOOL CZynGridItem::IsValueEqual(const COleVariant& value)
{
    return FALSE;
}

BOOL CZynGridItem::ResetValue(BOOL redraw)
{
    return FALSE;
}

BOOL CZynGridItem::GetStringValue(CString& text)
{
    return FALSE;
}

BOOL CZynGridItem::StartsWith(TCHAR ch, const CString& text)
{
    return FALSE;
}

void CZynGridItem::CopyFrom(const CZynGridItem& source) {}

void CZynGridItem::Init() {}

void CZynGridItem::InitFlags() {}

void CZynGridItem::CallLabelCallback() {}

void CZynGridItem::SetItemFlags(DWORD set, DWORD clear) {}

void CZynGridItem::SetEditMask(LPCTSTR mask, LPCTSTR editTemplate, LPCTSTR validCharacters) {}

void CZynGridItem::AddOption(LPCTSTR text, DWORD data) {}

void CZynGridItem::RemoveAllOptions() {}

CString CZynGridItem::GetOption(int option) const
{
    return {};
}

DWORD CZynGridItem::GetOptionData(int option) const
{
    return 0;
}

void CZynGridItem::SetListSize(int minWidth, int height) {}

void CZynGridItem::EnableItem(BOOL enable, BOOL redraw) {}

void CZynGridItem::SetImage(int image, int selectedImage, int overlay) {}

void CZynGridItem::SetSpinRange(int minimum, int maximum) {}

void CZynGridItem::SetBackgroundColor(COLORREF color, BOOL redraw) {}

void CZynGridItem::SetTextColor(COLORREF color, BOOL redraw) {}

void CZynGridItem::SetDataBarValue(int percent) {}

void CZynGridItem::SetColorScaleValue(int percent) {}

void CZynGridItem::SetIconSetValue(int percent) {}

void CZynGridItem::SetAdornment(CZynGridItemAdornment* adornment) {}

void CZynGridItem::SetCallbacks(BOOL label, DWORD images) {}

void CZynGridItem::EnableHyperlinks(BOOL enable, const void* options, BOOL redraw) {}

void CZynGridItem::RefreshHyperlinkText() {}

int CZynGridItem::HitTestLink(CPoint point) const
{
    return -1;
}

BOOL CZynGridItem::ClickLink(int link)
{
    return FALSE;
}

BOOL CZynGridItem::IsEditable()
{
    return FALSE;
}

BOOL CZynGridItem::IsAllowEdit()
{
    return FALSE;
}

void CZynGridItem::SetMerged(CZynGridMergedRange* range) {}

CRect CZynGridItem::GetMergedCellsRect()
{
    return CRect(0, 0, 0, 0);
}

BOOL CZynGridItem::GetMergedCellRange(CZynGridRange& range)
{
    return FALSE;
}

CZynGridItem* CZynGridItem::GetMergedMainItem()
{
    return nullptr;
}

void CZynGridItem::RedrawMerged() {}
