namespace Quillfern.Protocol.Community;

/// <summary>What a club may be called. Both sides go by it.</summary>
public static class ClubNames
{
    public const int SHORTEST = 3, LONGEST = 20;

    /// <summary>Several blanks count as one, so that two names never look alike.</summary>
    public static string Tidy(string written) => string.Join(' ', written.Split(' ', StringSplitOptions.RemoveEmptyEntries));

    public static bool IsName(string name) =>
        name.Length is >= SHORTEST and <= LONGEST && name == Tidy(name) && name.All(static letter => char.IsLetterOrDigit(letter) || letter == ' ');
}
