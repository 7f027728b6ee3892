#include "core/ZynTooltipFactory.h"

#include <bit>
#include <cstdlib>
#include <cstring>
#include <set>

#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynToolTipCtrl.h"

namespace
{

CZynTooltipFactory* theFactory = nullptr;

int IndexOf(UINT kind) // -1: not one of the kinds
{
    int index = std::countr_zero(kind);
    return std::has_single_bit(kind) && index < CZynTooltipFactory::KindCount ? index : -1;
}

LPWSTR Copy(const CString& text)
{
    size_t size = (size_t(text.GetLength()) + 1) * sizeof(WCHAR);
    auto* copy = static_cast<LPWSTR>(std::malloc(size));
    if (copy)
        std::memcpy(copy, LPCTSTR(text), size);
    return copy;
}

}

CZynTooltipFactory* GetTooltipFactory()
{
    return theFactory;
}

CZynTooltipFactory::CZynTooltipFactory()
{
    theFactory = this;
}

CZynTooltipFactory::~CZynTooltipFactory()
{
    if (theFactory == this)
        theFactory = nullptr;
}

CToolTipCtrl* CZynTooltipFactory::New(int nKind) const
{
    const Kind& kind = m_Kinds[size_t(nKind)];
    if (!kind.m_pClass || !kind.m_pClass->IsDerivedFrom(RUNTIME_CLASS(CToolTipCtrl)))
        return new CToolTipCtrl;
    auto* tip = static_cast<CToolTipCtrl*>(kind.m_pClass->CreateObject());
    if (auto* own = DYNAMIC_DOWNCAST(CZynToolTipCtrl, tip))
        own->SetParams(&kind.m_Params);
    return tip;
}

BOOL CZynTooltipFactory::CreateToolTip(CToolTipCtrl*& pToolTip, CWnd* pWnd, UINT nKind)
{
    int kind = IndexOf(nKind);
    if (kind == -1 || !AfxGetSafeHwnd(pWnd))
        return FALSE;
    DeleteToolTip(pToolTip);
    pToolTip = theFactory ? theFactory->New(kind) : new CToolTipCtrl;
    if (!pToolTip || !pToolTip->Create(pWnd, TTS_ALWAYSTIP | TTS_NOPREFIX)) {
        delete std::exchange(pToolTip, nullptr);
        return FALSE;
    }
    if (pWnd->GetExStyle() & WS_EX_LAYOUTRTL)
        pToolTip->ModifyStyleEx(0, WS_EX_LAYOUTRTL);
    pToolTip->Activate(TRUE);
    if (SystemInfo().m_nToolTipMaxWidth != -1)
        pToolTip->SetMaxTipWidth(SystemInfo().m_nToolTipMaxWidth);
    if (theFactory)
        theFactory->m_mapOwners[pToolTip->GetSafeHwnd()] = pWnd->GetSafeHwnd();
    return TRUE;
}

void CZynTooltipFactory::DeleteToolTip(CToolTipCtrl*& pToolTip)
{
    CToolTipCtrl* tip = std::exchange(pToolTip, nullptr);
    if (!tip)
        return;
    if (theFactory)
        theFactory->m_mapOwners.erase(tip->GetSafeHwnd());
    if (::IsWindow(tip->GetSafeHwnd()))
        tip->DestroyWindow();
    delete tip;
}

void CZynTooltipFactory::SetTooltipText(TOOLINFO* pTI, CToolTipCtrl* pToolTip, UINT nKind, const CString& strText,
                                        LPCTSTR lpszDescription)
{
    int kind = IndexOf(nKind);
    if (kind == -1 || !pTI)
        return;
    CString text(strText), description(lpszDescription);
    if (theFactory && theFactory->m_Kinds[size_t(kind)].m_Params.m_bBalloonTooltip && AfxGetSafeHwnd(pToolTip)) {
        pToolTip->SetTitle(description.IsEmpty() ? TTI_NONE : TTI_INFO, description.IsEmpty() ? u"" : LPCTSTR(text));
        if (!description.IsEmpty())
            text = description;
    }
    pTI->lpszText = Copy(text);
    if (auto* own = DYNAMIC_DOWNCAST(CZynToolTipCtrl, pToolTip))
        own->SetDescription(description);
}

void CZynTooltipFactory::SetTooltipParams(UINT nKinds, CRuntimeClass* pClass, const CZynToolTipParams* pParams)
{
    if (!pClass || !pClass->IsDerivedFrom(RUNTIME_CLASS(CZynToolTipCtrl)))
        pParams = nullptr;
    for (int i = 0; i < KindCount; i++) {
        if (nKinds & (1u << i))
            m_Kinds[size_t(i)] = {pClass, pParams ? *pParams : CZynToolTipParams()};
    }
    UpdateTooltips(nKinds);
}

void CZynTooltipFactory::UpdateTooltips(UINT nKinds)
{
    std::erase_if(m_mapOwners, [](const auto& entry) { return !::IsWindow(entry.first); });
    std::set<HWND> owners; // a copy: they make their tooltips anew while they are told
    for (const auto& [tip, owner] : m_mapOwners)
        owners.insert(owner);
    for (HWND owner : owners) {
        if (::IsWindow(owner))
            ::SendMessageW(owner, ZYLM_UPDATETOOLTIPS, nKinds, 0);
    }
}
