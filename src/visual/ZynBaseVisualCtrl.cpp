#include "visual/ZynBaseVisualCtrl.h"

IMPLEMENT_DYNAMIC(CZynBaseVisualCtrl, CStatic)

CZynBaseVisualCtrl::CZynBaseVisualCtrl() : m_brFill(CZynColor(1, 1, 1, 1)) {}

CZynBaseVisualCtrl::~CZynBaseVisualCtrl() = default;

BOOL CZynBaseVisualCtrl::CreateCtrl(const CRect&, CWnd*, UINT, DWORD, CCreateContext*)
{
    return FALSE;
}

CZynGraphicsManager* CZynBaseVisualCtrl::GetGraphicsManager()
{
    if (!m_manager)
        m_manager.reset(CreateGraphicsManager(m_bAlphaMode));
    return m_manager.get();
}

void CZynBaseVisualCtrl::SetGraphicsManager(int kind, const CZynGraphicsManagerParams* params)
{
    m_manager.reset(CZynGraphicsManager::CreateManager(kind, TRUE, params));
}

CZynGraphicsManager* CZynBaseVisualCtrl::CreateGraphicsManager(BOOL alpha)
{
    CZynGraphicsManagerParams params;
    params.premultipliedAlpha = TRUE;
    return CZynGraphicsManager::CreateManager(ZynGraphicsDefault, TRUE, alpha ? &params : nullptr);
}

void CZynBaseVisualCtrl::DoPaint(CDC*, const CRect&) {}

BOOL CZynBaseVisualCtrl::ApplyClipRect(CRect&)
{
    return FALSE;
}

void CZynBaseVisualCtrl::OnFillBackground(CDC*, const CRect&) {}

void CZynBaseVisualCtrl::RedrawLayered() {}

BOOL CZynBaseVisualCtrl::DoPrint(CDC*, CPrintInfo*)
{
    return FALSE;
}

CZynPoint CZynBaseVisualCtrl::TransformPoint(const CPoint& point)
{
    return point;
}

void CZynBaseVisualCtrl::EnableInfoTips(BOOL enable, const CZynPopupTipOptions* options)
{
    m_bPopupTips = enable;
    if (options)
        m_tipOptions = *options;
}

void CZynBaseVisualCtrl::ClosePopupTip() {}

void CZynBaseVisualCtrl::StartTimer() {}

void CZynBaseVisualCtrl::StopTimer() {}
