#pragma once
// What every control hears from its dialog and from the theme, as its second base:
//     class CZynStatic : public CStatic, public CZynControlLook
//     BEGIN_MESSAGE_MAP(CZynStatic, CStatic)
//     ZYN_CONTROL_LOOK_MESSAGES()
// The flags are kept here; what else a change asks for is done in OnLookChanged.

#include "core/ZynMessages.h"
#include "platform/platform.h"

class CZynControlLook
{
public:
    BOOL m_bVisualManagerStyle; // drawn by the theme
    BOOL m_bOnGlass = FALSE;
    BOOL m_bBackstageMode = FALSE; // on a page of the backstage view

protected:
    enum LookChange { StyleChanged, GlassChanged, BackstageChanged, ThemeChanged, ToolTipsChanged };

    CZynControlLook();
    ~CZynControlLook() = default;

    // The last one comes only to controls whose tooltip is there: they make it anew.
    virtual void OnLookChanged(LookChange change) {}

    LRESULT OnSetVisualManagerStyle(WPARAM wParam, LPARAM lParam);
    LRESULT OnSetGlass(WPARAM wParam, LPARAM lParam);
    LRESULT OnSetBackstage(WPARAM wParam, LPARAM lParam);
    LRESULT OnChangeTheme(WPARAM wParam, LPARAM lParam);
    LRESULT OnRenewToolTips(WPARAM wParam, LPARAM lParam);

    CToolTipCtrl* m_pToolTip = nullptr; // of CZynTooltipFactory; the control deletes it with its window
    UINT m_nToolTipKind;                // as the factory counts it
};

#define ZYN_CONTROL_LOOK_MESSAGES()                                                                                    \
    ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROLVMMODE, &ThisClass::OnSetVisualManagerStyle)                                \
    ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROLAERO, &ThisClass::OnSetGlass)                                               \
    ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROBACKSTAGEMMODE, &ThisClass::OnSetBackstage)                                  \
    ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &ThisClass::OnChangeTheme)                                         \
    ON_REGISTERED_MESSAGE(ZYLM_UPDATETOOLTIPS, &ThisClass::OnRenewToolTips)
