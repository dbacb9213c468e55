#pragma once

#include <algorithm>
#include <vector>

namespace engine {

/// All components of one kind that act in the scene at present, for the renderer.
/// The kind derives from this and calls the two operations from its steps Enabled and Disabled.
template <class T>
class ActiveList {
public:
    static const std::vector<T*>& Active() { return list(); }

protected:
    void enlist() { list().push_back(static_cast<T*>(this)); }
    void leave_list() { std::erase(list(), static_cast<T*>(this)); }

private:
    static std::vector<T*>& list() {
        static std::vector<T*> active;
        return active;
    }
};

}  // namespace engine
