namespace Quillfern.Engine.Input;

/// <summary>
/// Identifies what a press reaches, even if that isn't interactable. Two targets are equal if the node has stayed active between the
/// presses, or was replaced by one with the same <see cref="IPress.Lasts"/>, and a press still does the same.
/// </summary>
internal readonly record struct PressTarget(object? What, long CameAt, object? Meaning)
{
    public static PressTarget Of(Node? under)
    {
        while (under is not null && !Pointer.Answers<IPress>(under)) under = under.Parent;
        if (under is null) return default;
        var press = under as IPress ?? under.GetComponent<IPress>();
        return press?.Lasts is { } lasting ? new(lasting, 0, press.Meaning) : new(under, under.CameAt, press?.Meaning);
    }
}
