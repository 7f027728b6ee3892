#include "controls/ZynDocTemplateListBox.h"

#include <algorithm>

#include "core/ZynCommonTools.h"

BEGIN_MESSAGE_MAP(CZynDocTemplateListBox, CZynListBox)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynDocTemplateListBox::OnDpiChanged)
END_MESSAGE_MAP()

std::vector<CMultiDocTemplate*> CZynDocTemplateListBox::GetKinds()
{
    std::vector<CMultiDocTemplate*> kinds;
    const CWinApp* app = AfxGetApp();
    for (POSITION pos = app->GetFirstDocTemplatePosition(); pos;) {
        auto* kind = DYNAMIC_DOWNCAST(CMultiDocTemplate, app->GetNextDocTemplate(pos));
        CString name;
        if (kind && kind->GetDocString(name, CDocTemplate::fileNewName) && !name.IsEmpty())
            kinds.push_back(kind);
    }
    return kinds;
}

void CZynDocTemplateListBox::Fill(BOOL selectFirst)
{
    const CSize size(CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXICON),
                     CZynCommonTools::GetSystemMetricsForWindow(this, SM_CYICON));
    ResetContent();
    SetItemHeight(-1, UINT(size.cy + CZynCommonTools::ScaleByDpi(8, this)));
    for (CMultiDocTemplate* docTemplate : GetKinds()) {
        CString name;
        docTemplate->GetDocString(name, CDocTemplate::fileNewName);
        const int index = AddString(name);
        SetItemData(index, DWORD_PTR(docTemplate));
        HANDLE icon = nullptr;
        for (UINT id : {docTemplate->m_nIDResource, UINT(UINT_PTR(IDI_APPLICATION))})
            if (!icon)
                icon =
                    ::LoadImageW(AfxGetResourceHandle(), MAKEINTRESOURCEW(id), IMAGE_ICON, size.cx, size.cy, LR_SHARED);
        SetItemIcon(index, HICON(icon));
    }
    if (selectFirst && GetCount() > 0)
        SetCurSel(0);
}

CDocTemplate* CZynDocTemplateListBox::GetSelectedTemplate()
{
    return GetCurSel() < 0 ? nullptr : reinterpret_cast<CDocTemplate*>(GetItemData(GetCurSel()));
}

LRESULT CZynDocTemplateListBox::OnDpiChanged(WPARAM wParam, LPARAM lParam)
{
    const int selected = std::max(0, GetCurSel());
    const LRESULT result = CZynListBox::OnDpiChanged(wParam, lParam);
    Fill(FALSE);
    SetCurSel(selected);
    return result;
}
