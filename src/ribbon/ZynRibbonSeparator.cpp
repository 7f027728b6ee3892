#include "ribbon/ZynRibbonSeparator.h"

#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCommandsListBox.h"
#include "ribbon/ZynRibbonPanelMenuBar.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonSeparator, CZynBaseRibbonElement)

CZynRibbonSeparator::CZynRibbonSeparator(BOOL horizontal, BOOL visible) : m_bHorizontal(horizontal)
{
    m_bVisible = visible;
}

CSize CZynRibbonSeparator::GetLargeSize(CDC*)
{
    return ScaleSize(4, 4);
}

void CZynRibbonSeparator::CopyFrom(const CZynBaseRibbonElement& other)
{
    CZynBaseRibbonElement::CopyFrom(other);
    if (const auto* separator = DYNAMIC_DOWNCAST(CZynRibbonSeparator, &other))
        m_bHorizontal = separator->m_bHorizontal;
}

int CZynRibbonSeparator::AddToCommandsList(CZynRibbonCommandsListBox* list, BOOL)
{
    const CString label = u" " + (list->m_strSeparator.IsEmpty() ? CString(u"<Separator>") : list->m_strSeparator);
    const int selected = list->GetCurSel();
    const int index = list->m_bSeparatorOnTop ? list->InsertString(0, label)
                      : selected >= 0         ? list->InsertString(selected + 1, label)
                                              : list->AddString(label);
    if (index >= 0)
        list->SetItemData(index, DWORD_PTR(this));
    return index;
}

void CZynRibbonSeparator::DrawInCustomizeList(CDC* dc, const CString& text, CRect rect, int imageWidth, BOOL)
{
    rect.left += imageWidth;
    rect.DeflateRect(Scale(3), 0);
    dc->DrawText(text, rect, GetListTextFormat());
}

void CZynRibbonSeparator::OnDraw(CDC* dc)
{
    if (m_rect.IsRectEmpty() || !m_bVisible)
        return;
    CZynVisualManager* look = CZynVisualManager::GetInstance();
    CRect line = m_rect;
    if (IsQATCopy()) {
        line.left = m_rect.CenterPoint().x - 1;
        line.right = line.left + Scale(2);
        line.DeflateRect(0, 3);
        look->DrawRibbonSeparator(dc, line, FALSE);
        return;
    }
    if (m_bHorizontal) {
        line.top = m_rect.CenterPoint().y;
        line.bottom = line.top + 1;
    } else {
        line.left = m_rect.CenterPoint().x;
        line.right = line.left + 1;
        line.DeflateRect(0, m_bTabRowElement ? 2 : 5);
    }
    CZynBaseControlBar* host = m_pParentMenu;
    if (!host)
        host = GetOwnerRibbonBar();
    if (!host)
        return;
    if (m_pParentMenu && m_pParentMenu->IsMainPanel()) {
        look->DrawRibbonSeparator(dc, line, m_bHorizontal);
        return;
    }
    if (m_bInMenu && m_pParentMenu)
        line.left += Scale(2) + 2 * look->GetMenuImageMargin();
    look->DrawSeparator(dc, host, line, !m_bHorizontal); // of a horizontal bar
}
