using Quillfern.Engine.Ui;
using Quillfern.Game.Core;

namespace Quillfern.Game.Ui;

/// <summary>
/// Keeps what the player has begun to write and not sent yet. Their text is there again when they return to its window, until it has been
/// sent or the game restarts.
/// </summary>
public sealed class Drafts : PlayerManager<Drafts>
{
    private readonly Dictionary<Type, object> m_Begun = [];
    private readonly Dictionary<string, string> m_Lines = [];

    /// <summary>Returns the player's draft of this type, or begins a new one. Changes to the returned object are kept.</summary>
    public T Of<T>(Func<T> begin) where T : class
    {
        if (!m_Begun.TryGetValue(typeof(T), out var begun)) m_Begun[typeof(T)] = begun = begin();
        return (T)begun;
    }

    public void End<T>() where T : class => m_Begun.Remove(typeof(T));

    /// <summary>Fills a new text field with the saved text, and saves what is written in it from now on.</summary>
    public void Attach(string name, TextField field)
    {
        field.Value = m_Lines.GetValueOrDefault(name, "");
        field.Changed += _ => m_Lines[name] = field.Value;
    }

    /// <summary>Saves a text that the field will contain the next time it is built.</summary>
    public void Write(string name, string line) => m_Lines[name] = line;

    public void End(string name) => m_Lines.Remove(name);

    /// <summary>
    /// Deletes the draft because the server has accepted the text. If the player has written something else since then, that is kept.
    /// </summary>
    public void End(string name, string sent)
    {
        if (m_Lines.GetValueOrDefault(name) == sent) m_Lines.Remove(name);
    }
}
