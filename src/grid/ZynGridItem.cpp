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
    : m_value(value), m_bLabelDirty(TRUE), m_dwData(data), m_strEditMask(editMask), m_strEditTemplate(editTemplate),
      m_strValidCharacters(validCharacters)
{
    CZynGridItem::Init();
    CZynGridItem::InitFlags();
}

CZynGridItem::~CZynGridItem() = default;

CZynGridCtrl* CZynGridItem::GetGrid() const
{
    return nullptr;
}

CZynGridItemID CZynGridItem::GetID() const
{
    return {};
}

CRect CZynGridItem::GetRect() const
{
    return CRect(0, 0, 0, 0);
}

CRect CZynGridItem::GetButtonRect() const
{
    return CRect(0, 0, 0, 0);
}

void CZynGridItem::Redraw() {}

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
