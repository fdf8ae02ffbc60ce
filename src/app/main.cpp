#include "engine/Log.h"

int main() { Log::Info("---------------打开游戏--------------"); }
