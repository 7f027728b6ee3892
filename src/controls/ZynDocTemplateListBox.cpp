#include "controls/ZynDocTemplateListBox.h"

#include <algorithm>

#include "core/ZynCommonTools.h"

BEGIN_MESSAGE_MAP(CZynDocTemplateListBox, CZynListBox)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynDocTemplateListBox::OnDpiChanged)
END_MESSAGE_MAP()

void CZynDocTemplateListBox::Fill(BOOL bSelectFirst)
{
    const CSize size(CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXICON),
                     CZynCommonTools::GetSystemMetricsForWindow(this, SM_CYICON));
    ResetContent();
    SetItemHeight(-1, UINT(size.cy + CZynCommonTools::ScaleByDpi(8, this)));
    CWinApp* pApp = AfxGetApp();
    for (POSITION pos = pApp->GetFirstDocTemplatePosition(); pos;) {
        auto* pTemplate = DYNAMIC_DOWNCAST(CMultiDocTemplate, pApp->GetNextDocTemplate(pos));
        CString strName;
        if (!pTemplate || !pTemplate->GetDocString(strName, CDocTemplate::fileNewName) || strName.IsEmpty())
            continue;
        const int nIndex = AddString(strName);
        SetItemData(nIndex, DWORD_PTR(pTemplate));
        HANDLE hIcon = nullptr;
        for (UINT nId : {pTemplate->m_nIDResource, UINT(UINT_PTR(IDI_APPLICATION))})
            if (!hIcon)
                hIcon = ::LoadImageW(AfxGetResourceHandle(), MAKEINTRESOURCEW(nId), IMAGE_ICON, size.cx, size.cy,
                                     LR_SHARED);
        SetItemIcon(nIndex, HICON(hIcon));
    }
    if (bSelectFirst && GetCount() > 0)
        SetCurSel(0);
}

CDocTemplate* CZynDocTemplateListBox::GetSelectedTemplate()
{
    return GetCurSel() < 0 ? nullptr : reinterpret_cast<CDocTemplate*>(GetItemData(GetCurSel()));
}

LRESULT CZynDocTemplateListBox::OnDpiChanged(WPARAM wParam, LPARAM lParam)
{
    const int nSelected = std::max(0, GetCurSel());
    const LRESULT lResult = CZynListBox::OnDpiChanged(wParam, lParam);
    Fill(FALSE);
    SetCurSel(nSelected);
    return lResult;
}
