#pragma once

// Stands where the library loads resources of its own. Images that come without an owner stay as they are drawn
// meanwhile; the application's are converted for dark looks.
class CZynResourceScope
{
public:
    CZynResourceScope() { ++m_nOpen; }
    virtual ~CZynResourceScope() { m_nOpen = m_nOpen > 0 ? m_nOpen - 1 : 0; }
    CZynResourceScope(const CZynResourceScope&) = delete;
    CZynResourceScope& operator=(const CZynResourceScope&) = delete;

    static bool IsOpen() { return m_nOpen > 0; }

private:
    static inline int m_nOpen = 0;
};
