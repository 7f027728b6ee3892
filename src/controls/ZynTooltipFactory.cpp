#include "controls/ZynTooltipFactory.h"

#include <bit>
#include <cstdlib>
#include <cstring>
#include <set>

#include "controls/ZynToolTipCtrl.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"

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

CToolTipCtrl* CZynTooltipFactory::New(int tipKind) const
{
    const Kind& kind = m_Kinds[size_t(tipKind)];
    if (!kind.m_pClass || !kind.m_pClass->IsDerivedFrom(RUNTIME_CLASS(CToolTipCtrl)))
        return new CToolTipCtrl;
    auto* tip = static_cast<CToolTipCtrl*>(kind.m_pClass->CreateObject());
    if (auto* own = DYNAMIC_DOWNCAST(CZynToolTipCtrl, tip))
        own->SetParams(&kind.m_Params);
    return tip;
}

BOOL CZynTooltipFactory::CreateToolTip(CToolTipCtrl*& toolTip, CWnd* window, UINT tipKind)
{
    int kind = IndexOf(tipKind);
    if (kind == -1 || !AfxGetSafeHwnd(window))
        return FALSE;
    DeleteToolTip(toolTip);
    toolTip = theFactory ? theFactory->New(kind) : new CToolTipCtrl;
    if (!toolTip || !toolTip->Create(window, TTS_ALWAYSTIP | TTS_NOPREFIX)) {
        delete std::exchange(toolTip, nullptr);
        return FALSE;
    }
    if (window->GetExStyle() & WS_EX_LAYOUTRTL)
        toolTip->ModifyStyleEx(0, WS_EX_LAYOUTRTL);
    toolTip->Activate(TRUE);
    if (SystemInfo().m_nToolTipMaxWidth != -1)
        toolTip->SetMaxTipWidth(SystemInfo().m_nToolTipMaxWidth);
    if (theFactory)
        theFactory->m_mapOwners[toolTip->GetSafeHwnd()] = window->GetSafeHwnd();
    return TRUE;
}

void CZynTooltipFactory::DeleteToolTip(CToolTipCtrl*& toolTip)
{
    CToolTipCtrl* tip = std::exchange(toolTip, nullptr);
    if (!tip)
        return;
    if (theFactory)
        theFactory->m_mapOwners.erase(tip->GetSafeHwnd());
    if (::IsWindow(tip->GetSafeHwnd()))
        tip->DestroyWindow();
    delete tip;
}

void CZynTooltipFactory::SetTooltipText(TOOLINFO* ti, CToolTipCtrl* toolTip, UINT tipKind, const CString& shownText,
                                        LPCTSTR descriptionText)
{
    int kind = IndexOf(tipKind);
    if (kind == -1 || !ti)
        return;
    CString text(shownText), description(descriptionText);
    if (theFactory && theFactory->m_Kinds[size_t(kind)].m_Params.m_bBalloonTooltip && AfxGetSafeHwnd(toolTip)) {
        toolTip->SetTitle(description.IsEmpty() ? TTI_NONE : TTI_INFO, description.IsEmpty() ? u"" : LPCTSTR(text));
        if (!description.IsEmpty())
            text = description;
    }
    ti->lpszText = Copy(text);
    if (auto* own = DYNAMIC_DOWNCAST(CZynToolTipCtrl, toolTip))
        own->SetDescription(description);
}

void CZynTooltipFactory::SetTooltipParams(UINT kinds, CRuntimeClass* runtimeClass, const CZynToolTipParams* params)
{
    if (!runtimeClass || !runtimeClass->IsDerivedFrom(RUNTIME_CLASS(CZynToolTipCtrl)))
        params = nullptr;
    for (int i = 0; i < KindCount; i++) {
        if (kinds & (1u << i))
            m_Kinds[size_t(i)] = {runtimeClass, params ? *params : CZynToolTipParams()};
    }
    UpdateTooltips(kinds);
}

void CZynTooltipFactory::UpdateTooltips(UINT kinds)
{
    std::erase_if(m_mapOwners, [](const auto& entry) { return !::IsWindow(entry.first); });
    std::set<HWND> owners; // a copy: they make their tooltips anew while they are told
    for (const auto& [tip, owner] : m_mapOwners)
        owners.insert(owner);
    for (HWND owner : owners) {
        if (::IsWindow(owner))
            ::SendMessageW(owner, ZYLM_UPDATETOOLTIPS, kinds, 0);
    }
}
