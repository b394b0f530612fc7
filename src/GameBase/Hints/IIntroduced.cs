namespace Quillfern.GameBase.Hints;

/// <summary>A popup that Mr Halvestra explains when the player sees it for the first time.</summary>
public interface IIntroduced
{
    /// <summary>The tip with the explanation. Null while there is nothing to explain.</summary>
    TipId? Introduction { get; }
}
