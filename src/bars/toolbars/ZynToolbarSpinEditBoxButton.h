/*
 * Declares a toolbar edit button with arrows and holds what belongs to them: the limits, the spin
 * control for the toolbar, and a second one that lasts from the creation of a dialog's content
 * until that dialog closes. The overrides follow the life of the edit, so that both windows
 * appear, move and vanish together.
 */
#pragma once
#include <climits>

#include "bars/toolbars/ZynToolbarEditBoxButton.h"
#include "controls/ZynSpinButtonCtrl.h"

// An edit on a toolbar with arrows that step through whole numbers.
class CZynToolbarSpinEditBoxButton : public CZynToolbarEditBoxButton
{
    DECLARE_SERIAL(CZynToolbarSpinEditBoxButton)

public:
    CZynToolbarSpinEditBoxButton() = default;
    explicit CZynToolbarSpinEditBoxButton(UINT id, int image = NoImage, int width = 0);
    ~CZynToolbarSpinEditBoxButton() override;

    void SetRange(int min, int max);
    void GetRange(int& min, int& max) const;
    CZynSpinButtonCtrl& GetSpinCtrl() { return m_wndSpin; }

    CZynEdit* CreateEdit(CWnd* wndParent, const CRect& rect) override;
    void GetEditBorder(CRect& rect) const override;
    void OnShowEditWindow(BOOL show) override;

    void Serialize(CArchive& archive) override;
    void CopyFrom(const CZynToolbarButton& other) override;
    void OnMove() override;
    void EnableWindow(BOOL enable = TRUE) override;
    BOOL IsOwnerOf(HWND window) const override;
    void OnChangeParentWnd(CWnd* parent) override;
    BOOL OnDpiChanged(UINT oldDpi, UINT newDpi) override;
    BOOL AddToolTip(CWnd* bar, int tool, CToolTipCtrl* tip, LPCTSTR text) override;
    void OnHiddenCommandChanged(BOOL visible) override;
    void SaveToXML(CZynXmlElement& element) override;
    void LoadFromXML(const CZynXmlElement& element) override;
    void OnContentDialogClosed() override { m_pDialogSpin.reset(); }

private:
    class SpinCtrl : public CZynSpinButtonCtrl
    {
    public:
        explicit SpinCtrl(const CZynToolbarSpinEditBoxButton& button) : m_button(button) {}
        // CreateEdit disables the window while the toolbar is customized, yet during that time the
        // control answers that it isn't disabled.
        BOOL IsDisabled() override { return !m_button.IsCustomizing() && CZynSpinButtonCtrl::IsDisabled(); }

    private:
        const CZynToolbarSpinEditBoxButton& m_button;
    };

    void DestroySpin();

    // Lives as long as the button, but has a window only between CreateEdit and DestroySpin.
    SpinCtrl m_wndSpin{*this};
    std::unique_ptr<CZynSpinButtonCtrl> m_pDialogSpin;
    // INT_MIN and INT_MAX mean no limit.
    int m_nMin = INT_MIN;
    int m_nMax = INT_MAX;
};
