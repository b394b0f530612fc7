using Quillfern.Engine.Ui;
using Quillfern.Game.Core;

namespace Quillfern.Game.Ui;

/// <summary>
/// What the player has begun and not sent yet. It stands there again when he comes back to it, however its window was closed, until it has been
/// sent or the game begins anew.
/// </summary>
public sealed class Drafts : PlayerManager<Drafts>
{
    private readonly Dictionary<Type, object> m_Begun = [];
    private readonly Dictionary<string, string> m_Lines = [];

    /// <summary>The one of this kind that the player has begun, or a new one. Whoever changes it changes what is kept.</summary>
    public T Of<T>(Func<T> begin) where T : class
    {
        if (!m_Begun.TryGetValue(typeof(T), out var begun)) m_Begun[typeof(T)] = begun = begin();
        return (T)begun;
    }

    public void End<T>() where T : class => m_Begun.Remove(typeof(T));

    /// <summary>Writes into a new field what stood there last.</summary>
    public void Attach(string name, TextField field)
    {
        field.Value = m_Lines.GetValueOrDefault(name, "");
        field.Changed += _ => m_Lines[name] = field.Value;
    }

    /// <summary>Stands in the field when it is next made.</summary>
    public void Write(string name, string line) => m_Lines[name] = line;

    public void End(string name) => m_Lines.Remove(name);

    /// <summary>Ends the draft because this line has been accepted. If the player has written something else since then, that stays.</summary>
    public void End(string name, string sent)
    {
        if (m_Lines.GetValueOrDefault(name) == sent) m_Lines.Remove(name);
    }
}
