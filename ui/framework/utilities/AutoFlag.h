// A flag that is set for the length of a block.
#pragma once

/// Does not count: the end of a nested one on the same flag clears it.
class CAutoFlag {
public:
    explicit CAutoFlag(bool& flag)
        : m_flag(flag) {
        m_flag = true;
    }
    CAutoFlag(const CAutoFlag&) = delete;
    CAutoFlag& operator=(const CAutoFlag&) = delete;
    ~CAutoFlag() { m_flag = false; }

    bool IsSet() const { return m_flag; }

private:
    bool& m_flag;
};
