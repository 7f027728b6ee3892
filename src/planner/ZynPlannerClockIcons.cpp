/*
 * Paints a time in two layers, a face chosen by the hour and over it a hand chosen by the minute,
 * both cut from image strips. The strips are loaded on first use by Build, and after a failed load
 * nothing is drawn and the next call tries again.
 */
#include "planner/ZynPlannerClockIcons.h"

#include "core/ZynCommonTools.h"
#include "core/ZynResourceScope.h"
#include "resources/planner/Ids.h"

IMPLEMENT_DYNCREATE(CZynPlannerClockIcons, CObject)

namespace
{

constexpr int IconSize = 15;
constexpr int MinutesOfHand = 5;
constexpr int LateMinute = 25; // the hour hand has moved on

}

BOOL CZynPlannerClockIcons::Load(std::unique_ptr<CZynImageStrip>& strip, UINT resourceId) const
{
    const CZynResourceScope ours;
    strip = std::make_unique<CZynImageStrip>();
    strip->EnableRTLMirror(FALSE); // a quarter past isn't a quarter to
    strip->m_sizeImage = CSize(IconSize, IconSize);
    if (!strip->Load(resourceId)) {
        strip.reset();
        return FALSE;
    }
    if (m_bScaleWithDpi)
        CZynCommonTools::GetScaledImageSize(*strip, CZynCommonTools::GetDpiContextWnd());
    return TRUE;
}

BOOL CZynPlannerClockIcons::Build()
{
    // The hands are loaded last, so their presence proves that the faces are there too.
    return m_pHands || (Load(m_pFaces, IDR_PLANNER_CLOCK_FACES) && Load(m_pHands, IDR_PLANNER_CLOCK_HANDS));
}

void CZynPlannerClockIcons::Reset()
{
    // Dropping the hands is enough, since Build then loads both strips again.
    m_pHands.reset();
    Build();
}

CSize CZynPlannerClockIcons::GetIconSize()
{
    return Build() ? m_pFaces->GetImageSize() : CSize(0, 0);
}

void CZynPlannerClockIcons::DrawIcon(CDC* dc, CPoint point, int hour, int minute)
{
    if (!dc || !Build() || hour < 0 || hour > 23 || minute < 0 || minute > 59)
        return;
    const CRect place(point, GetIconSize());
    // 14:30 takes face 29 (2 * 14 + 1) and hand 18 (12 + 30 / 5).
    m_pFaces->DrawEx(dc, place, 2 * hour + (minute >= LateMinute));
    m_pHands->DrawEx(dc, place, (hour < 12 ? 0 : 12) + minute / MinutesOfHand);
}

void CZynPlannerClockIcons::DrawTime(CDC* dc, CPoint point, const COleDateTime& time)
{
    DrawIcon(dc, point, time.GetHour(), time.GetMinute());
}
