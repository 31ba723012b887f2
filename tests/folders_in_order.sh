#!/bin/sh
# Usage: folders_in_order.sh DIRECTORY..., from the lowest layer to the highest. Fails and prints the line if a file
# includes one from a higher layer. A directory may include its own files and those of the directories before it.
status=0
below=
for folder in "$@"; do
    below="$below|$folder"
    ! grep -rnE '#include "(engine|app_core|zvui|Classes|backend|desktop|tests)/' "$folder" |
        grep -vE "\"(${below#|})/" || status=1
done
for folder in Classes/*/; do
    case "|$below|" in *"|${folder%/}|"*) ;; *) echo "$folder has no place in the order"; status=1 ;; esac
done
exit $status
