#include "drawing/ZynPaintDC.h"

#include "core/ZynSystemInfo.h"

template <class Base>
CZynWindowDCBase<Base>::CZynWindowDCBase(CWnd* window) : Base(window), m_hDpiWnd(this->m_hWnd)
{
    if (m_hDpiWnd && !::IsWindow(m_hDpiWnd)) // its ground is painted first, and an owner that was asked has closed it
        AfxThrowUserException();
    if (m_hDpiWnd)
        SystemInfo().PushDpiContext(m_hDpiWnd);
}

template <class Base>
CZynWindowDCBase<Base>::~CZynWindowDCBase()
{
    if (m_hDpiWnd)
        SystemInfo().PopDpiContext(m_hDpiWnd);
}

template class CZynWindowDCBase<CPaintDC>;
template class CZynWindowDCBase<CWindowDC>;
template class CZynWindowDCBase<CClientDC>;
