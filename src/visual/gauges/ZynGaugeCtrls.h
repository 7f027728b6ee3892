/*
 * Pairs each kind of gauge with a window class that makes it in CreateHostedObject and hands it
 * out under its own type. The getters fetch the hosted object and static_cast it, which holds only
 * because the same class decides what is created. Windows derived from others override the
 * creation again, and the inherited getters then return the more special gauge under its base
 * type.
 */
#pragma once
// A gauge of each kind alone in its own window. The gauge is made on first use; the window brings it all that happens.

#include "visual/ZynVisualCtrl.h"
#include "visual/gauges/ZynAnalogClock.h"
#include "visual/gauges/ZynCircularProgressIndicatorImpl.h"
#include "visual/gauges/ZynColorIndicatorImpl.h"
#include "visual/gauges/ZynDateTimeIndicatorImpl.h"
#include "visual/gauges/ZynImageGaugeImpl.h"
#include "visual/gauges/ZynKnob.h"
#include "visual/gauges/ZynLinearGaugeImpl.h"
#include "visual/gauges/ZynSwitchImpl.h"
#include "visual/gauges/ZynTextGaugeImpl.h"

// A derived window may host another object only if that is still a CZynCircularGaugeImpl, since
// GetGauge casts without a check at run time.
class CZynCircularGaugeCtrl : public CZynVisualCtrl
{
    DECLARE_DYNAMIC(CZynCircularGaugeCtrl)

public:
    CZynCircularGaugeImpl* GetGauge() { return static_cast<CZynCircularGaugeImpl*>(GetHostedObject()); }

protected:
    CZynBaseVisualObject* CreateHostedObject() override { return new CZynCircularGaugeImpl; }
};

// GetGauge and GetClock return the same object here, under two types.
class CZynAnalogClockCtrl : public CZynCircularGaugeCtrl
{
    DECLARE_DYNCREATE(CZynAnalogClockCtrl)

public:
    CZynAnalogClock* GetClock() { return static_cast<CZynAnalogClock*>(GetHostedObject()); }

protected:
    CZynBaseVisualObject* CreateHostedObject() override { return new CZynAnalogClock; }
};

// Declared with DYNAMIC, so the runtime class serves for type tests but can't create the window,
// unlike those of the date and clock windows below.
class CZynNumericIndicatorCtrl : public CZynVisualCtrl
{
    DECLARE_DYNAMIC(CZynNumericIndicatorCtrl)

public:
    CZynNumericIndicatorImpl* GetNumericIndicator()
    {
        return static_cast<CZynNumericIndicatorImpl*>(GetHostedObject());
    }

protected:
    CZynBaseVisualObject* CreateHostedObject() override { return new CZynNumericIndicatorImpl; }

    // The number of a registered message is known only at run time, so the map needs
    // ON_REGISTERED_MESSAGE for it, not ON_MESSAGE.
    afx_msg LRESULT OnSetControlVMMode(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()
};

// Inherits the message map as well, so a change of mode reaches the date indicator through
// GetNumericIndicator.
class CZynNumericDateTimeIndicatorCtrl : public CZynNumericIndicatorCtrl
{
    DECLARE_DYNCREATE(CZynNumericDateTimeIndicatorCtrl)

public:
    CZynNumericDateTimeIndicatorImpl* GetDateTimeIndicator()
    {
        return static_cast<CZynNumericDateTimeIndicatorImpl*>(GetHostedObject());
    }

protected:
    CZynBaseVisualObject* CreateHostedObject() override { return new CZynNumericDateTimeIndicatorImpl; }
};

// Three getters lead to the one CZynDigitalClock: GetNumericIndicator, GetDateTimeIndicator and
// GetClock.
class CZynDigitalClockCtrl : public CZynNumericDateTimeIndicatorCtrl
{
    DECLARE_DYNCREATE(CZynDigitalClockCtrl)

public:
    CZynDigitalClock* GetClock() { return static_cast<CZynDigitalClock*>(GetHostedObject()); }

protected:
    CZynBaseVisualObject* CreateHostedObject() override { return new CZynDigitalClock; }
};

// This GetGauge shares only its name with that of the circular window; the classes have no base in
// common but CZynVisualCtrl.
class CZynLinearGaugeCtrl : public CZynVisualCtrl
{
    DECLARE_DYNAMIC(CZynLinearGaugeCtrl)

public:
    CZynLinearGaugeImpl* GetGauge() { return static_cast<CZynLinearGaugeImpl*>(GetHostedObject()); }

protected:
    CZynBaseVisualObject* CreateHostedObject() override { return new CZynLinearGaugeImpl; }
};

// Derives straight from CZynVisualCtrl, so code written for CZynCircularGaugeCtrl can't take a
// knob's window.
class CZynKnobCtrl : public CZynVisualCtrl
{
    DECLARE_DYNAMIC(CZynKnobCtrl)

public:
    CZynKnob* GetKnob() { return static_cast<CZynKnob*>(GetHostedObject()); }

protected:
    CZynBaseVisualObject* CreateHostedObject() override { return new CZynKnob; }
};

class CZynColorIndicatorCtrl : public CZynVisualCtrl
{
    DECLARE_DYNAMIC(CZynColorIndicatorCtrl)

public:
    CZynColorIndicatorImpl* GetColorIndicator() { return static_cast<CZynColorIndicatorImpl*>(GetHostedObject()); }

protected:
    CZynBaseVisualObject* CreateHostedObject() override { return new CZynColorIndicatorImpl; }
};

class CZynTextGaugeCtrl : public CZynVisualCtrl
{
    DECLARE_DYNAMIC(CZynTextGaugeCtrl)

public:
    CZynTextGaugeImpl* GetTextGauge() { return static_cast<CZynTextGaugeImpl*>(GetHostedObject()); }

protected:
    CZynBaseVisualObject* CreateHostedObject() override { return new CZynTextGaugeImpl; }
};

class CZynImageGaugeCtrl : public CZynVisualCtrl
{
    DECLARE_DYNAMIC(CZynImageGaugeCtrl)

public:
    CZynImageGaugeImpl* GetImageGauge() { return static_cast<CZynImageGaugeImpl*>(GetHostedObject()); }

protected:
    CZynBaseVisualObject* CreateHostedObject() override { return new CZynImageGaugeImpl; }
};

// Needs a message map of its own, as it is no numeric window and answers the mode message with
// SetVisualManagerMode rather than ResetColors.
class CZynSwitchCtrl : public CZynVisualCtrl
{
    DECLARE_DYNAMIC(CZynSwitchCtrl)

public:
    CZynSwitchImpl* GetSwitch() { return static_cast<CZynSwitchImpl*>(GetHostedObject()); }

protected:
    CZynBaseVisualObject* CreateHostedObject() override { return new CZynSwitchImpl; }

    afx_msg LRESULT OnSetControlVMMode(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()
};

// Like the other windows without a map here, it leaves the mode message to its base.
class CZynCircularProgressIndicatorCtrl : public CZynVisualCtrl
{
    DECLARE_DYNAMIC(CZynCircularProgressIndicatorCtrl)

public:
    CZynCircularProgressIndicatorImpl* GetCircularProgressIndicator()
    {
        return static_cast<CZynCircularProgressIndicatorImpl*>(GetHostedObject());
    }

protected:
    CZynBaseVisualObject* CreateHostedObject() override { return new CZynCircularProgressIndicatorImpl; }
};
