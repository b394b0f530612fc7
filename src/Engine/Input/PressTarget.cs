namespace Quillfern.Engine.Input;

/// <summary>
/// What answers a press, whether it does so just now or is switched off: the same thing only as long as it stays there and means the same.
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
