#pragma once
// One value of a visual object, which can move to a new one over a time.

#include "core/ZynAnimationController.h"
#include "platform/platform.h"

class CZynBaseVisualObject;

class CZynVisualDataObject : public CObject
{
    DECLARE_DYNAMIC(CZynVisualDataObject)

public:
    CZynVisualDataObject();

    virtual CZynVisualDataObject* CreateCopy() const; // the caller's
    virtual void CopyFrom(const CZynVisualDataObject& other);
    virtual void OnChangeDPI(UINT dpi) {}
    // They tell the owner, who draws again.
    virtual void OnAnimationValueChanged(double value);
    virtual void OnAnimationFinished();

    CZynAnimationController& GetAnimation() { return m_animation; }
    double GetShownValue() const; // the moving one while it moves
    double ScaleByDpi(double value) const;

    double m_dblValue = 0;
    CZynBaseVisualObject* m_pOwner = nullptr;
    UINT m_nDpi;

private:
    class Animation : public CZynAnimationController
    {
    public:
        explicit Animation(CZynVisualDataObject& data) : m_data(data) {}
        void OnAnimationValueChanged(double, double value) override { m_data.OnAnimationValueChanged(value); }
        void OnAnimationFinished() override { m_data.OnAnimationFinished(); }

    private:
        CZynVisualDataObject& m_data;
    };
    Animation m_animation{*this};
};
