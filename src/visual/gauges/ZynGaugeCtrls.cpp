/*
 * Supplies the MFC runtime classes of the gauge windows, and the message maps by which two of them
 * take ZYLM_ONSETCONTROLVMMODE. The handlers pass its WPARAM to the hosted gauge as a flag.
 */
#include "visual/gauges/ZynGaugeCtrls.h"

#include "core/ZynMessages.h"

// Each macro must match the DECLARE_ macro in the header; DYNCREATE also allows creation from the
// runtime class.
IMPLEMENT_DYNAMIC(CZynCircularGaugeCtrl, CZynVisualCtrl)
IMPLEMENT_DYNCREATE(CZynAnalogClockCtrl, CZynCircularGaugeCtrl)
IMPLEMENT_DYNAMIC(CZynNumericIndicatorCtrl, CZynVisualCtrl)
IMPLEMENT_DYNCREATE(CZynNumericDateTimeIndicatorCtrl, CZynNumericIndicatorCtrl)
IMPLEMENT_DYNCREATE(CZynDigitalClockCtrl, CZynNumericDateTimeIndicatorCtrl)
IMPLEMENT_DYNAMIC(CZynLinearGaugeCtrl, CZynVisualCtrl)
IMPLEMENT_DYNAMIC(CZynKnobCtrl, CZynVisualCtrl)
IMPLEMENT_DYNAMIC(CZynColorIndicatorCtrl, CZynVisualCtrl)
IMPLEMENT_DYNAMIC(CZynTextGaugeCtrl, CZynVisualCtrl)
IMPLEMENT_DYNAMIC(CZynImageGaugeCtrl, CZynVisualCtrl)
IMPLEMENT_DYNAMIC(CZynSwitchCtrl, CZynVisualCtrl)
IMPLEMENT_DYNAMIC(CZynCircularProgressIndicatorCtrl, CZynVisualCtrl)

BEGIN_MESSAGE_MAP(CZynNumericIndicatorCtrl, CZynVisualCtrl)
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROLVMMODE, &CZynNumericIndicatorCtrl::OnSetControlVMMode)
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(CZynSwitchCtrl, CZynVisualCtrl)
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROLVMMODE, &CZynSwitchCtrl::OnSetControlVMMode)
END_MESSAGE_MAP()

LRESULT CZynNumericIndicatorCtrl::OnSetControlVMMode(WPARAM wParam, LPARAM)
{
    // The date and clock windows have no message map of their own, so they inherit this handler,
    // and it reaches their gauges too.
    GetNumericIndicator()->ResetColors(BOOL(wParam), FALSE);
    return 0;
}

LRESULT CZynSwitchCtrl::OnSetControlVMMode(WPARAM wParam, LPARAM)
{
    GetSwitch()->SetVisualManagerMode(BOOL(wParam), FALSE);
    return 0;
}
