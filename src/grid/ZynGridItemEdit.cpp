#include "grid/ZynGridCtrl.h"

BOOL CZynGridItem::OnClickValue(CPoint point)
{
    return FALSE;
}

void CZynGridItem::OnClickButton(CPoint point) {}

BOOL CZynGridItem::OnDblClk(CPoint point)
{
    return FALSE;
}

BOOL CZynGridItem::RelayMouseMessage(UINT message, CPoint point)
{
    return FALSE;
}

void CZynGridItem::OnClickCommandButton(int index) {}

void CZynGridItem::OnClickLink(int link, const CString& text, const CString& target) {}

BOOL CZynGridItem::OnSetCursor()
{
    return FALSE;
}

CZynGridItem* CZynGridItem::HitTest(CPoint point, int* area)
{
    return nullptr;
}

BOOL CZynGridItem::OnEdit(LPPOINT point)
{
    return FALSE;
}

void CZynGridItem::CalcEditRects(CRect& editRect, CRect& spinRect) {}

CWnd* CZynGridItem::CreateInPlaceEdit(CRect rect, BOOL& setText)
{
    return nullptr;
}

CEdit* CZynGridItem::NewInPlaceEdit()
{
    return nullptr;
}

CComboBox* CZynGridItem::CreateCombo(CWnd* grid, CRect rect)
{
    return nullptr;
}

int CZynGridItem::AddComboItem(int index, LPCTSTR text, DWORD data)
{
    return -1;
}

CSpinButtonCtrl* CZynGridItem::CreateSpinControl(CRect rect)
{
    return nullptr;
}

void CZynGridItem::AdjustInPlaceEditRect(CRect& rect) {}

void CZynGridItem::ShowInPlaceEdit() {}

void CZynGridItem::SetInPlaceEditFont() {}

void CZynGridItem::SetInPlaceComboFont() {}

void CZynGridItem::DestroyInPlaceEdit() {}

void CZynGridItem::NotifyBeginEdit() {}

void CZynGridItem::NotifyEndEdit() {}

BOOL CZynGridItem::OnUpdateValue()
{
    return FALSE;
}

BOOL CZynGridItem::OnEndEdit()
{
    return FALSE;
}

void CZynGridItem::OnItemChanged() {}

BOOL CZynGridItem::OnUpdateInPlaceText(UINT ch)
{
    return FALSE;
}

void CZynGridItem::OnSelectComboText() {}

void CZynGridItem::OnCloseCombo() {}

int CZynGridItem::GetSelectedOption()
{
    return -1;
}

BOOL CZynGridItem::HasOptionsList()
{
    return FALSE;
}

BOOL CZynGridItem::IsComboDroppedDown()
{
    return FALSE;
}

HBRUSH CZynGridItem::GetEditBrush(CDC* dc)
{
    return nullptr;
}
