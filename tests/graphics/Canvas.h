/*
 * Lets a test draw with a chosen kind of manager and read pixels back: the constructor selects a
 * bitmap into a memory DC, binds the manager to it and begins drawing.
 */
#pragma once

#include "graphics/ZynGraphicsManager.h"
#include "support/Support.h"

// A bitmap and a manager that draws on it.
class Canvas
{
public:
    Canvas(int kind, int width = 100, int height = 100, const CZynGraphicsManagerParams* params = nullptr)
    {
        m_dc.CreateCompatibleDC(nullptr);
        BITMAPINFO info{{sizeof(BITMAPINFOHEADER), width, height, 1, 32}, {}};
        void* bits = nullptr;
        m_bitmap.Attach(CreateDIBSection(nullptr, &info, DIB_RGB_COLORS, &bits, nullptr, 0));
        m_old = ::SelectObject(m_dc, m_bitmap);
        m_dc.PatBlt(0, 0, width, height, WHITENESS);
        manager.reset(CZynGraphicsManager::CreateManager(kind, FALSE, params));
        manager->BindDCAndRect(&m_dc, CRect(0, 0, width, height));
        EXPECT_TRUE(manager->BeginDraw());
    }
    ~Canvas()
    {
        // The manager goes while its DC still exists. The bitmap is deselected next, since GDI
        // doesn't delete one that is selected.
        manager = nullptr;
        ::SelectObject(m_dc, m_old);
    }
    CZynGraphicsManager* operator->() const { return manager.get(); }
    COLORREF At(int x, int y) { return m_dc.GetPixel(x, y); }
    int Red(int x, int y) { return GetRValue(At(x, y)); }

    std::unique_ptr<CZynGraphicsManager> manager;

private:
    CDC m_dc;
    CBitmap m_bitmap;
    HGDIOBJ m_old;
};
