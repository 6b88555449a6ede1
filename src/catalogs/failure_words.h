#pragma once

#include "api/api_reply.h" // wordsOfFailure
