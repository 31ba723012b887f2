#!/bin/sh
# Prints each include that points up, and fails on one: rooms_in_order.sh DIRECTORY..., from the ground up. A directory
# may include its own files and those of the directories before it.
status=0
below=
for room in "$@"; do
    below="$below|$room"
    ! grep -rnE '#include "(engine|app_core|zvui|Classes|backend|desktop|tests)/' "$room" |
        grep -vE "\"(${below#|})/" || status=1
done
for room in Classes/*/; do
    case "|$below|" in *"|${room%/}|"*) ;; *) echo "$room has no place in the order"; status=1 ;; esac
done
exit $status
