// What an exception says, whatever it is.
#pragma once
#include <exception>
#include <string>

std::string ErrorText(std::exception_ptr error = std::current_exception());
