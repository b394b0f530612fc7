using Quillfern.Protocol.Chat;

namespace Quillfern.Protocol.Community;

/// <summary>The rule for names of clubs. Client and server both apply it.</summary>
public static class ClubNames
{
    public const int SHORTEST = 3, LONGEST = 20;

    /// <summary>Removes the spaces around the name, and leaves a single space between two words.</summary>
    public static string Tidy(string written) => string.Join(' ', written.Split(' ', StringSplitOptions.RemoveEmptyEntries));

    public static bool IsName(string name) =>
        name.Length is >= SHORTEST and <= LONGEST && name == Tidy(name) && name.All(static letter => char.IsLetterOrDigit(letter) || letter == ' ')
        && PlainText.CanBeRead(name);
}
