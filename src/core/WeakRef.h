#pragma once
// References that empty themselves. A command may remove the very button, pane or element that sends it; whoever goes
// on afterwards, or remembers one for later, holds a WeakRef and finds null instead of freed memory:
//     const WeakRef<CZynRibbonPanel> panel = element->GetParentPanel();
//     element->SendCommand(FALSE);
//     if (panel)
//         panel->ClearHighlight();

#include <memory>

// What references can point at. They are empty once the object has ended, or earlier, when its owner gives it up: a
// screen reader may keep it for a while.
class WeakTarget
{
public:
    void EmptyReferences() // for good: later ones are empty, too
    {
        if (m_life)
            *m_life = false;
        else
            m_life = std::make_shared<bool>(false);
    }

protected:
    WeakTarget() = default;
    WeakTarget(const WeakTarget&) {} // references are to the other one
    WeakTarget& operator=(const WeakTarget&) { return *this; }
    ~WeakTarget()
    {
        if (m_life)
            *m_life = false;
    }

private:
    template <class T>
    friend class WeakRef;

    mutable std::shared_ptr<bool> m_life; // made with the first reference
};

// Works like a pointer. The class need not be known where it is only declared.
template <class T>
class WeakRef
{
public:
    WeakRef() = default;
    WeakRef(std::nullptr_t) {}
    WeakRef(T* object) : m_object(object)
    {
        if (!object)
            return;
        const WeakTarget& target = *object;
        if (!target.m_life)
            target.m_life = std::make_shared<bool>(true);
        m_life = target.m_life;
    }

    T* Get() const { return m_life && *m_life ? m_object : nullptr; }
    operator T*() const { return Get(); }
    T* operator->() const { return Get(); }

private:
    T* m_object = nullptr;
    std::shared_ptr<bool> m_life;
};
