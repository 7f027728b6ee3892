#pragma once
// Places that were visited, to go back to and forward again.

#include <memory>
#include <vector>

#include "app/ZynShellServices.h"

class CZynHistoryItem : public CObject
{
    DECLARE_DYNAMIC(CZynHistoryItem)

public:
    virtual BOOL IsEqual(const CZynHistoryItem& other) const { return this == &other; }
    virtual CString GetName() const { return CString(); }
};

class CZynShellHistoryItem : public CZynHistoryItem
{
    DECLARE_DYNAMIC(CZynShellHistoryItem)

public:
    CZynShellHistoryItem(LPCTSTR path, LPCITEMIDLIST pidl);

    BOOL IsEqual(const CZynHistoryItem& other) const override;
    CString GetName() const override;
    const CString& GetPath() const { return m_strPath; }
    LPCITEMIDLIST GetItem() const { return m_pidl.get(); }

private:
    CString m_strPath;
    CZynItemPtr m_pidl;
};

class CZynHistoryList
{
public:
    static constexpr size_t MaxItems = 20;

    // What lay ahead is forgotten. The place that is shown already isn't added again.
    void Add(std::unique_ptr<CZynHistoryItem> item);
    CZynHistoryItem* Peek(int steps) const; // -1: where Back leads; null: nowhere
    CZynHistoryItem* Go(int steps);
    void RemoveAll();

private:
    std::vector<std::unique_ptr<CZynHistoryItem>> m_arItems;
    int m_nCurrent = -1;
};
