#pragma once
// Words in rows, the larger the higher their values. A click is posted to the window's owner (ZYLM_ON_CLICK_TAG_CLOUD:
// the object's id, the element).

#include <memory>

#include "visual/ZynVisualCtrl.h"
#include "visual/ZynVisualScrollBar.h"

class CZynTagCloud;

class CZynTagCloudElement : public CObject
{
public:
    // Empty colours are the cloud's; an empty background or border isn't drawn.
    CZynTagCloudElement(LPCTSTR label, double value, const CZynColor& textColor = {}, const CZynBrush& back = {},
                        const CZynColor& border = {});
    ~CZynTagCloudElement() override;

    virtual void OnDraw(CZynTagCloud* cloud, CZynGraphicsManager* manager, const CZynTextFormat& format, BOOL pressed,
                        BOOL hot);
    BOOL IsFocused() const;
    double GetNumber() const; // the value, or 0 where it is no number

    CString m_strLabel;
    double m_dblValue;
    CZynColor m_textColor;
    CZynColor m_textColorHighlighted;
    CZynBrush m_brBack;
    CZynColor m_borderColor;

private:
    friend class CZynTagCloud;

    CZynTagCloud* m_pCloud = nullptr;
    int m_nWeight = 0; // which of the cloud's formats it has
    CZynRect m_rect;   // its cell, from the corner of the unscrolled cloud
    double m_textHeight = 0;
};

class CZynTagCloud : public CZynBaseVisualObject
{
    DECLARE_DYNCREATE(CZynTagCloud)

public:
    enum SortOrder { SortNone, SortByLabel, SortByValue };

    explicit CZynTagCloud(CZynVisualContainer* container = nullptr);

    void Add(CZynTagCloudElement* tag); // the cloud's from now on
    void RemoveAll();
    int GetCount() const { return int(m_tags.size()); }
    CZynTagCloudElement* GetTagByIndex(int index); // in the order in which they are shown
    int GetTagIndex(const CZynTagCloudElement* tag);

    void SetSortOrder(int order);
    void SetSortDescending(BOOL descending);
    void SetMaxWeight(int count); // of sizes; at least 2
    void SetTextFormat(const CZynTextFormat& format);
    void SetFontSizeStep(double step); // 0: a part of the size
    void SetHorzMargin(double margin); // round each word, at 96 DPI
    void SetVertMargin(double margin);
    void SetTextColor(const CZynColor& color);
    void SetHighlightedTextColor(const CZynColor& color) { m_textColorHighlighted = color; }
    int GetSortOrder() const { return m_nSortOrder; }
    BOOL IsSortDescending() const { return m_bSortDescending; }
    int GetMaxWeight() const { return m_nMaxWeight; }
    const CZynTextFormat& GetTextFormat() const { return m_textFormat; }
    double GetFontSizeStep() const { return m_fontSizeStep; }
    double GetHorzMargin() const { return m_horzMargin; }
    double GetVertMargin() const { return m_vertMargin; }
    const CZynColor& GetTextColor() const { return m_textColor; }
    const CZynColor& GetHighlightedTextColor() const { return m_textColorHighlighted; }
    void ApplyColors(BOOL visualManager, BOOL redraw);

    CZynTagCloudElement* GetTagAt(const CZynPoint& point);
    CZynTagCloudElement* GetFocusedTag() const { return m_pFocused; }
    CZynRect GetTagRect(const CZynTagCloudElement& tag) const; // where it is now
    void EnsureVisible(const CZynTagCloudElement* tag);
    virtual void OnClickTag(CZynTagCloudElement* tag);

    BOOL m_bUnderlineHighlighted = FALSE; // the word under the mouse, and the focused one

    void CopyFrom(const CZynBaseVisualObject& other) override;
    void OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, DWORD passes) override;
    BOOL OnMouseDown(int button, const CZynPoint& point) override;
    void OnMouseUp(int button, const CZynPoint& point) override;
    void OnMouseMove(const CZynPoint& point) override;
    void OnCancelMode() override;
    void OnMouseLeave() override;
    BOOL IsTracking() const override { return m_scrollBar.IsPressed(); }
    BOOL OnMouseWheel(const CZynPoint& point, short delta) override;
    BOOL OnSetCursor(const CZynPoint& point) override;
    BOOL GetToolTip(const CZynPoint& point, CString& text, CString& description) override;
    BOOL GetGestureConfig(CZynGestureConfig& config) override;
    BOOL OnGesturePan(const CZynPoint& from, const CZynPoint& to, CZynSize& overshoot) override;
    BOOL OnKeyboardDown(UINT key, UINT repeat, UINT flags) override;
    BOOL HasFocusedChild() const override { return m_pFocused != nullptr; }
    void IsScrollPoint(int timerId, const CZynPoint& point) override;
    void OnScroll(CZynVisualScrollBar* bar, double delta) override { Redraw(); }
    void SetScaleRatio(const CZynSize& previous) override;
    void OnChangeDPI(UINT dpi) override;
    void OnChangeVisualManager() override;
    void EnableVisualManagerColors(BOOL enable, BOOL recursive = TRUE) override { ApplyColors(enable, FALSE); }

    // The words are the children 1, 2, 3...
    LONG GetAccChildCount() override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;
    BOOL OnSetAccData(LONG child) override;
    HRESULT accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child) override;
    HRESULT HitTestAccChild(CPoint point, VARIANT* child) override;
    HRESULT accDoDefaultAction(VARIANT child) override;

private:
    friend class CZynTagCloudElement;

    CZynSize GetMargins() const; // in pixels
    void UpdateTextFormats();
    void CalcWeights();
    void Arrange();
    void RecalcLayout(CZynGraphicsManager* manager);
    double PlaceTags(double width); // gives the height
    void RedrawTag(const CZynTagCloudElement* tag);
    void SetHot(CZynTagCloudElement* tag);

    std::vector<std::unique_ptr<CZynTagCloudElement>> m_tags; // in the order of adding
    std::vector<CZynTagCloudElement*> m_shown;                // in the order of showing
    BOOL m_bInOrder = TRUE;
    int m_nSortOrder = SortNone;
    BOOL m_bSortDescending = FALSE;
    int m_nMaxWeight = 5;
    CZynTextFormat m_textFormat;
    std::vector<CZynTextFormat> m_formats; // one for each weight
    double m_fontSizeStep = 0;
    double m_horzMargin = 5;
    double m_vertMargin = 5;
    double m_lastRowHeight = 0;

    BOOL m_bVisualManagerColors = FALSE;
    CZynColor m_textColor{0, 0, 0, 1};
    CZynColor m_textColorHighlighted{RGB(70, 130, 180)};
    CZynTagCloudElement* m_pHot = nullptr;
    CZynTagCloudElement* m_pPressed = nullptr;
    CZynTagCloudElement* m_pFocused = nullptr; // by the keyboard
    CZynVisualScrollBar m_scrollBar;
};

class CZynTagCloudCtrl : public CZynVisualCtrl
{
    DECLARE_DYNCREATE(CZynTagCloudCtrl)

public:
    CZynTagCloudCtrl() { m_nDialogCode = DLGC_WANTARROWS; }
    CZynTagCloud* GetTagCloud() { return static_cast<CZynTagCloud*>(GetHostedObject()); }

protected:
    CZynBaseVisualObject* CreateHostedObject() override { return new CZynTagCloud; }

    afx_msg LRESULT OnSetControlVMMode(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()
};
