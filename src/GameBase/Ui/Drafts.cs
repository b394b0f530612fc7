using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core;

namespace Quillfern.GameBase.Ui;

/// <summary>
/// Stores texts that the player has begun to write but hasn't sent yet. When the player returns to the same window, the text is there
/// again. It is deleted when it has been sent, or when the game restarts.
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

    /// <summary>Fills a new text field with the saved draft, and from then on saves what the player writes in the field.</summary>
    public void Attach(string name, TextField field)
    {
        field.Value = m_Lines.GetValueOrDefault(name, "");
        field.Changed += _ => m_Lines[name] = field.Value;
    }

    /// <summary>Saves a draft that will appear in the text field when the field is built the next time.</summary>
    public void Write(string name, string line) => m_Lines[name] = line;

    public void End(string name) => m_Lines.Remove(name);

    /// <summary>
    /// Deletes the draft because the server has accepted the text <paramref name="sent"/>. If the player has changed the draft since it was
    /// sent, the draft stays.
    /// </summary>
    public void End(string name, string sent)
    {
        if (m_Lines.GetValueOrDefault(name) == sent) m_Lines.Remove(name);
    }
}
