#include "runtime/base/Turn.h"

#include "runtime/base/Names.h"
#include "runtime/base/Object.h"

#include <iostream>

namespace {
int depth = 0;
// Never destroyed: objects that live until the very end of the program still let go of others.
auto& buried = *new std::vector<const Object*>;
auto& errorHook = *new ErrorHook;
} // namespace

Turn::Turn() { ++depth; }

Turn::~Turn() {
    // What goes now may let go of more: the list grows while it is worked off.
    while (depth == 1 && !buried.empty()) {
        const Object* object = buried.back();
        buried.pop_back();
        if (object->_holders > 0) {
            object->_isBuried = false; // held again meanwhile
        } else {
            object->endLife();
            delete object; // still buried: what its destructor calls may hold it for a moment
        }
    }
    --depth;
}

void Turn::bury(const Object* object) {
    object->_isBuried = true;
    buried.push_back(object);
    if (depth == 0) Turn now;
}

void setErrorHook(ErrorHook hook) { errorHook = std::move(hook); }

void reportError(std::exception_ptr error) noexcept {
    static bool isReporting = false;
    try {
        if (errorHook && !isReporting) {
            isReporting = true;
            errorHook(error);
            isReporting = false;
            return;
        }
        std::cerr << describeError(error) << std::endl;
    } catch (...) {
        isReporting = false;
        std::cerr << "the error hook failed: " << describeError(std::current_exception()) << std::endl;
    }
}

std::string describeError(std::exception_ptr error) {
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& e) {
        return typeName(typeid(e)) + ": " + e.what();
    } catch (const std::string& text) {
        return text;
    } catch (const char* text) {
        return text;
    } catch (...) {
        return "an error of unknown kind";
    }
}
