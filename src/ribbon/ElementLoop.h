#pragma once
#include <functional>

#include "ribbon/ZynBaseRibbonElement.h"

//     for (CZynBaseRibbonElement* item : Each(m_arElements))
// Gaps are passed over. What is called in the loop may add and remove elements.
class Each
{
public:
    struct End {
    };

    class Iterator
    {
    public:
        explicit Iterator(const CZynRibbonElementArray& elements) : m_elements(elements) { PassGaps(); }
        CZynBaseRibbonElement* operator*() const { return m_elements[m_index]; }
        bool operator!=(End) const { return m_index < m_elements.GetSize(); }
        void operator++()
        {
            ++m_index;
            PassGaps();
        }

    private:
        void PassGaps()
        {
            while (m_index < m_elements.GetSize() && !m_elements[m_index])
                ++m_index;
        }

        const CZynRibbonElementArray& m_elements;
        INT_PTR m_index = 0;
    };

    explicit Each(const CZynRibbonElementArray& elements) : m_elements(elements) {}
    Iterator begin() const { return Iterator(m_elements); }
    End end() const { return {}; }

private:
    const CZynRibbonElementArray& m_elements;
};

// The first answer that isn't null, as in FirstAnswer(m_arItems, &CZynBaseRibbonElement::FindByID, id).
template <class Question, class... Arguments>
CZynBaseRibbonElement* FirstAnswer(const CZynRibbonElementArray& elements, Question question, Arguments... arguments)
{
    for (CZynBaseRibbonElement* item : Each(elements))
        if (CZynBaseRibbonElement* found = std::invoke(question, item, arguments...))
            return found;
    return nullptr;
}
