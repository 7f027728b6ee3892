#pragma once
// The paint, window and client device contexts. While one lives, its window is the one whose resolution counts for
// drawing code that knows no window; so they die in the reverse order of their birth, as scope objects do.

#include "platform/platform.h"

template <class Base>
class CZynWindowDCBase : public Base
{
public:
    explicit CZynWindowDCBase(CWnd* window);
    ~CZynWindowDCBase() override;

private:
    HWND m_hDpiWnd;
};

class CZynPaintDC : public CZynWindowDCBase<CPaintDC>
{
    using CZynWindowDCBase::CZynWindowDCBase;
};

class CZynWindowDC : public CZynWindowDCBase<CWindowDC>
{
    using CZynWindowDCBase::CZynWindowDCBase;
};

class CZynClientDC : public CZynWindowDCBase<CClientDC>
{
    using CZynWindowDCBase::CZynWindowDCBase;
};
