#pragma once
// Moves and sizes the controls of a window that changes its size.

#include <vector>

#include "platform/platform.h"

// The size of a font's average character, in which dialogs are measured. 0: not known.
struct CZynDialogBaseUnits {
    int cx = 0, cy = 0;

    BOOL IsKnown() const { return cx > 0 && cy > 0; }
    void Compute(const CWnd* window, CFont* textFont = nullptr); // without either: the system's font
    BOOL FromWindow(const CWnd* owner);                          // by the font that the window has been given
    int PixelsToUnits(int value, BOOL horz) const;
    int UnitsToPixels(int value, BOOL horz) const;
    CSize PixelsToUnits(CSize size) const { return CSize(PixelsToUnits(size.cx, TRUE), PixelsToUnits(size.cy, FALSE)); }
    CSize UnitsToPixels(CSize size) const { return CSize(UnitsToPixels(size.cx, TRUE), UnitsToPixels(size.cy, FALSE)); }
    double PixelsToUnits(double value, BOOL horz) const;
    double UnitsToPixels(double value, BOOL horz) const;
};

int DlgUnitsToPixels(int value, const CZynDialogBaseUnits& units, BOOL horz);

class CZynControlsLayout : public CObject
{
    DECLARE_DYNAMIC(CZynControlsLayout)

public:
    virtual BOOL Create(CWnd* owner) = 0;
    virtual BOOL OnInit() { return TRUE; }
    virtual BOOL AddItem() = 0;
    virtual void AdjustLayout() = 0;
    // Where the controls are laid out: the owner's client area with what is scrolled out of it.
    virtual void GetHostRect(CRect& rect);
    virtual UINT GetOwnerDPI() const;
    virtual CSize GetMinSize() const;
    virtual void SetMinSize(CSize size) { m_sizeMin = size; }
    virtual void OnDpiChanged(UINT dpi) {}
    virtual double GetScale(UINT dpi = 0) const; // 0: the present one

protected:
    CWnd* m_pOwner = nullptr;
    CSize m_sizeMin = CSize(0, 0);
    UINT m_nCreationDpi = 0;
    UINT m_nDpi = 0;
};

// Each control follows a share of its window's growth.
class CZynStaticLayout : public CZynControlsLayout
{
    DECLARE_DYNCREATE(CZynStaticLayout)

public:
    enum Type { None, Horizontal, Vertical, Both };

    struct Item {
        HWND hWnd = nullptr;
        double x = 0, y = 0, width = 0, height = 0; // without the share that follows the window
        int moveType = None, sizeType = None;
        CPoint movePercent = CPoint(100, 100);
        CPoint sizePercent = CPoint(100, 100);
    };

    BOOL AddControlByID(UINT id, int moveType, int sizeType, const POINT* movePercent = nullptr,
                        const POINT* sizePercent = nullptr);
    BOOL AddControl(HWND window, int moveType, int sizeType, const POINT* movePercent = nullptr,
                    const POINT* sizePercent = nullptr);
    Item* FindItem(HWND window);
    BOOL GetItem(HWND window, Item& item);

    BOOL Create(CWnd* owner) override;
    BOOL OnInit() override;
    BOOL AddItem() override { return FALSE; } // only controls
    void AdjustLayout() override;
    CSize GetMinSize() const override;
    void SetMinSize(CSize size) override;
    void OnDpiChanged(UINT dpi) override;

    BOOL m_bStrict = FALSE; // a wrong window switches the whole layout off

protected:
    BOOL InsertItem(Item item); // FALSE: it is there already
    void RemoveItem(HWND window);
    const std::vector<Item>& GetItems() const { return m_items; }
    BOOL IsEnabled() const { return m_bEnabled; }
    virtual int CorrectItem(Item& item);
    virtual BOOL PrepareItem(Item& item);
    virtual CRect GetItemWindowRect(HWND window);
    virtual UINT CalcItemRect(const Item& item, CRect& rect); // gives the SWP_ flags

private:
    std::vector<Item> m_items;
    BOOL m_bDialogUnits = FALSE;
    CZynDialogBaseUnits m_units;
    BOOL m_bEnabled = TRUE;
};
