namespace Quillfern.Engine.Input;

/// <summary>
/// What answers a press, whether it does so just now or is switched off: the same thing only as long as it stays there and means the same.
/// </summary>
internal readonly record struct Met(Node? Node, long CameAt, object? Meaning)
{
    public static Met Of(Node? under)
    {
        while (under is not null && !Pointer.Answers<IPress>(under)) under = under.Parent;
        return under is null ? default : new(under, under.CameAt, (under as IPress ?? under.GetComponent<IPress>())?.Meaning);
    }
}
