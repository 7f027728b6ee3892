#pragma once
// Shows the keys that are pressed in it as the text of a shortcut.

#include "app/ZynKeyboardManager.h"
#include "controls/ZynEdit.h"

class CZynKeyAssignEdit : public CZynEdit
{
    DECLARE_DYNAMIC(CZynKeyAssignEdit)

public:
    void ResetKey();
    BOOL IsKeyDefined() const { return m_bKeyDefined; }
    const ACCEL& GetKey() const { return m_key; }

    BOOL PreTranslateMessage(MSG* msg) override;

private:
    ACCEL m_key{};
    BOOL m_bKeyDefined = FALSE;
    CZynKeyHelper m_helper{&m_key};
};
