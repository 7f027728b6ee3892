#include "grid/ZynGridPopupDlgItem.h"

#include "core/WindowNesting.h"
#include "dialogs/ZynDlgPopupMenu.h"
#include "dialogs/ZynPopupDlg.h"
#include "grid/ZynGridCtrl.h"

IMPLEMENT_SERIAL(CZynGridPopupDlgItem, CZynGridItem, VERSIONABLE_SCHEMA | 1)

namespace
{

// The cell may go while its dialog is open.
class PopupOwner : public CZynDlgPopupOwner
{
public:
    explicit PopupOwner(CZynGridPopupDlgItem* item) : m_item(item) {}

    void SetValue(LPCTSTR text, BOOL accepted, LPARAM) override
    {
        if (m_item)
            m_item->OnPopupDialogClosed(text, accepted);
    }
    void OnClosePopup() override
    {
        if (!m_item || !m_item->GetGrid())
            return;
        if (CWnd* edit = m_item->GetInPlaceWnd())
            edit->SetFocus();
        m_item->Redraw();
    }
    CWnd* GetRect(RECT* rect) override
    {
        if (!m_item)
            return nullptr;
        *rect = m_item->GetRect();
        return m_item->GetGrid();
    }
    void GetText(CString& text) override
    {
        if (m_item)
            text = m_item->FormatItem();
    }
    void SetText(LPCTSTR text) override
    {
        if (m_item && m_item->GetInPlaceWnd())
            m_item->GetInPlaceWnd()->SetWindowText(text);
    }

private:
    WeakRef<CZynGridPopupDlgItem> m_item;
};

}

CZynGridPopupDlgItem::CZynGridPopupDlgItem() : CZynGridItem(COleVariant(u"")) {}

CZynGridPopupDlgItem::~CZynGridPopupDlgItem()
{
    if (::IsWindow(m_hwndPopup))
        ::PostMessageW(m_hwndPopup, WM_CLOSE, 0, 0);
}

void CZynGridPopupDlgItem::SetDialog(CRuntimeClass* dialogClass, UINT templateId, LPARAM lParam, BOOL sizing,
                                     BOOL rightAlign)
{
    m_pDialogClass = dialogClass;
    m_nTemplate = templateId;
    m_lParam = lParam;
    m_bSizing = sizing;
    m_bRightAlign = rightAlign;
    SetItemFlags(BrowseButton);
}

void CZynGridPopupDlgItem::CopyFrom(const CZynGridItem& source)
{
    CZynGridItem::CopyFrom(source);
    if (const auto* other = dynamic_cast<const CZynGridPopupDlgItem*>(&source))
        SetDialog(other->m_pDialogClass, other->m_nTemplate, other->m_lParam, other->m_bSizing, other->m_bRightAlign);
}

BOOL CZynGridPopupDlgItem::OnClickValue(CPoint)
{
    return IsEnabled() && OnShowPopupDialog(GetRect());
}

BOOL CZynGridPopupDlgItem::OnShowPopupDialog(CRect itemRect)
{
    CZynGridCtrl* grid = GetGrid();
    if (::IsWindow(m_hwndPopup)) {
        OnPopupDialogClosed(nullptr, FALSE);
        return FALSE;
    }
    if (!grid || !m_pDialogClass || !m_nTemplate)
        return FALSE;
    auto* popup = new CZynDlgPopupMenu(new PopupOwner(this), m_pDialogClass, m_nTemplate); // deletes itself
    if (!popup->GetDialog()) {
        delete popup;
        return FALSE;
    }
    popup->m_bResizable = m_bSizing;
    popup->SetRightAlign(m_bRightAlign);
    if (auto* dialog = dynamic_cast<CZynPopupDlg*>(popup->GetDialog()))
        dialog->m_lUserValue = m_lParam;
    if (CZynPopupMenu* open = CZynPopupMenu::GetActiveMenu())
        open->SendMessage(WM_CLOSE);
    OnInitPopupDialog(popup->GetDialog());
    itemRect.left -= 4;
    grid->ClientToScreen(&itemRect);
    const WeakRef<CZynGridPopupDlgItem> self = this;
    if (!popup->Create(grid, m_bRightAlign ? itemRect.right + 1 : itemRect.left, itemRect.bottom, nullptr))
        return FALSE;
    if (self)
        m_hwndPopup = popup->m_hWnd;
    return TRUE;
}

// While the focus is still in the cell, these keys lead into the dialog or close it.
BOOL CZynGridPopupDlgItem::OnEditKey(UINT key)
{
    const HWND popup = m_hwndPopup;
    if (!::IsWindow(popup) || ::IsChild(popup, ::GetFocus()) || (key != VK_TAB && key != VK_DOWN && key != VK_ESCAPE))
        return FALSE;
    ::SendMessageW(popup, WM_KEYDOWN, key, 0);
    return TRUE;
}

BOOL CZynGridPopupDlgItem::OnKillFocus(CWnd* newFocus)
{
    return !::IsWindow(m_hwndPopup) || (newFocus && !IsWithin(m_hwndPopup, *newFocus));
}

BOOL CZynGridPopupDlgItem::OnEndEdit()
{
    if (const HWND popup = std::exchange(m_hwndPopup, nullptr); ::IsWindow(popup))
        ::PostMessageW(popup, WM_CLOSE, 0, 0);
    return CZynGridItem::OnEndEdit();
}

void CZynGridPopupDlgItem::OnPopupDialogClosed(LPCTSTR text, BOOL accepted)
{
    if (const HWND popup = std::exchange(m_hwndPopup, nullptr); ::IsWindow(popup))
        ::PostMessageW(popup, WM_CLOSE, 0, 0);
    if (!text || !accepted)
        return;
    if (CWnd* edit = GetInPlaceWnd()) {
        edit->SetWindowText(text);
        OnUpdateValue();
    } else if (FormatItem() != text && IsEditable() && TextToVar(text)) {
        Redraw();
        OnItemChanged();
    }
}
