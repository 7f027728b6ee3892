#pragma once
// What an editor remembers of its changes, to take them back, and which lines they touched.

#include <map>
#include <memory>
#include <vector>

#include "editor/ZynEditText.h"
#include "platform/platform.h"

// Lines that were indented, outdented, commented or uncommented, with the text put in or taken out on each.
class CZynEditBlockAction
{
public:
    virtual ~CZynEditBlockAction() = default;
    virtual CZynEditBlockAction* Clone() const;

    int m_nFirstLine = 0; // the lines stay the same, their offsets don't
    BOOL m_bInsert = TRUE;
    std::vector<CString> m_texts; // one for each line; empty where it was left alone
    std::vector<int> m_columns;   // where in the line
};

enum ZynEditLineStatus {
    ZynLineUnchanged = 0,
    ZynLineChanged = 1,
    ZynLineSaved = 2,   // changed, and saved since
    ZynLineReverted = 3 // differs from the saved text because changes from before the saving were taken back
};

// The statuses that a change replaced, by line from the first one on.
struct CZynLineStatusSnapshot {
    int m_nFirstLine = 0;
    std::vector<int> m_statuses;
};

class CZynLineStatusMap
{
public:
    int Get(int line) const;
    void Set(int line, int status);
    bool IsEmpty() const { return m_statuses.empty(); }
    void RemoveAll() { m_statuses.clear(); }
    void MarkChanged(int firstLine, int count);
    // Lines were put in before the line, or (negative) taken out from it on.
    void ShiftLines(int line, int delta);
    void SaveRange(CZynLineStatusSnapshot& snapshot, int firstLine, int lastLine) const;
    void RestoreSnapshot(const CZynLineStatusSnapshot& snapshot);
    void MarkSaved();
    void CopyFrom(const CZynLineStatusMap& other) { m_statuses = other.m_statuses; }

private:
    std::map<int, int> m_statuses;
};

class CZynEditUndoRecord
{
public:
    enum Kind { Insert = 1, Remove = 2, Indent = 4, Comment = 8 }; // the action code is added to it
    enum Flags { Ordinary = 1, Overwrite = 2 };

    std::unique_ptr<CZynEditUndoRecord> Clone() const;
    int GetTextLength() const { return m_strText.GetLength(); }

    int m_nOffset = -1;
    int m_nCaret = -1; // the selection's end or the caret, before the change
    int m_nKind = 0;
    CString m_strText;
    CString m_strReplaced;                             // by text typed over it
    std::vector<int> m_softBreaks;                     // where the text has line feeds that aren't the file's
    std::vector<CZynEditText::FileLineEnd> m_lineEnds; // of removed lines, where these aren't all alike
    std::unique_ptr<CZynEditBlockAction> m_pBlockAction;
    int m_nFlags = Ordinary;
    BOOL m_bGroup = FALSE; // one step with the next record
    std::unique_ptr<CZynLineStatusSnapshot> m_pStatuses;
};
