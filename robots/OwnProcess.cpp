/*
 * Forks a child that runs the work and turns an exception into exit status 1, which the parent
 * collects by waiting.
 */
#include "robots/OwnProcess.h"

#include <iostream>
#include <sys/wait.h>
#include <unistd.h>

pid_t startProcess(const std::function<void()>& work) {
    const pid_t process = fork();
    if (process < 0) throw std::runtime_error("no process for the game");
    if (process > 0) return process;
    int result = 0;
    try {
        work();
    } catch (const std::exception& error) {
        std::cerr << error.what() << std::endl;
        result = 1;
    }
    // The child has to end here: returning would let it run on through the caller's code as a
    // second copy.
    std::exit(result);
}

bool hasEndedWell(pid_t process) {
    int status = 0;
    waitpid(process, &status, 0);
    return status == 0;
}

bool inOwnProcess(const std::function<void()>& work) { return hasEndedWell(startProcess(work)); }
